import { esMapa, type Mapa } from '../../mapa';

const registros = (x: unknown): Mapa[] => (Array.isArray(x) ? x : Object.values(x ?? {})).filter(esMapa);

/** The paths, in the private storage, of all files that the document names. */
export function ficherosDelEstado(S: object): string[] {
  const de = (clave: string): Mapa => {
    const trozo = (S as Mapa)[clave];
    return esMapa(trozo) ? trozo : {};
  };
  const en = (carpeta: string, nombre: unknown): unknown =>
    typeof nombre === 'string' && nombre && !nombre.includes('/') ? `${carpeta}/${nombre}` : nombre;
  const rutas = [
    ...['fin', 'papeles', 'botiquin'].flatMap(clave =>
      registros(de(clave).documentos).map(({ ruta }) => ruta),
    ),
    ...Object.values(de('fotosRecetas')).map(nombre => en('recetas', nombre)),
    ...registros(de('diario'))
      .flatMap(({ fotos }) => (Array.isArray(fotos) ? fotos : []))
      .map(foto => en('diario', esMapa(foto) ? foto.nombre : foto)),
    ...registros(de('plan'))
      .flatMap(registros)
      .map(({ foto }) => en('fuera', foto)),
    ...registros(de('armario').prendas).map(({ foto }) => en('armario', foto)),
  ];
  const buenas = rutas.filter((ruta): ruta is string => typeof ruta === 'string' && ruta !== '');
  return [...new Set(buenas)].filter(ruta => !ruta.includes('..') && !ruta.startsWith('/')).sort();
}
