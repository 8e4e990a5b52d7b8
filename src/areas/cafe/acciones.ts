import { type Ctx, cerrarHoja, encendido, escrito, grave, mutar, numeroDe, toast } from '../../cascara';
import { MAX_GRANOS, MAX_TIROS, nuevoTiro, veredicto } from '../../nucleo/cocina/cafe';
import { horaAhora, hoyISO } from '../../nucleo/fechas';
import { idNuevo } from '../../nucleo/ids';
import type { CafeGrano } from '../../nucleo/tipos/casa';
import { cafeCfg, cafeS, granoCafe } from './diario';
import { hojaGrano, hojaTiro } from './hojas';

function cambiar(etiqueta: string, texto: string, hace: () => void) {
  mutar(etiqueta, ['cafe'], ['comida'], hace);
  toast(texto, { conDeshacer: true });
}

const APUNTADO = { rapido: 'Apuntado: corto', lento: 'Apuntado: largo', 'en-ventana': 'Apuntado' } as const;

function guardarTiro({ id }: Ctx) {
  const grano = escrito('ct-grano');
  if (!grano) return grave('Primero un grano abierto', 'ct-grano');
  const viejo = cafeS().tiros.find(tiro => tiro.id === id);
  const tiro = nuevoTiro(
    {
      iso: viejo?.iso,
      hora: viejo?.hora,
      grano,
      molienda: numeroDe('ct-molienda'),
      dosis: numeroDe('ct-dosis'),
      salida: numeroDe('ct-salida'),
      tiempo: numeroDe('ct-tiempo'),
      valor: escrito('cf-valor'),
      nota: escrito('ct-nota'),
    },
    { id: viejo?.id, iso: hoyISO(), hora: horaAhora() },
  );
  cerrarHoja();
  const texto = APUNTADO[veredicto(tiro, cafeCfg()) ?? 'en-ventana'];
  cambiar(viejo ? 'corregir el tiro' : 'apuntar el tiro', texto, () => {
    const cafe = cafeS();
    cafe.tiros = viejo
      ? cafe.tiros.map(otro => (otro.id === viejo.id ? tiro : otro))
      : [...cafe.tiros, tiro].slice(-MAX_TIROS);
  });
}

function quitarTiro({ id }: Ctx) {
  if (!cafeS().tiros.some(tiro => tiro.id === id)) return;
  cerrarHoja();
  cambiar('quitar el tiro', 'Quitado', () => {
    cafeS().tiros = cafeS().tiros.filter(tiro => tiro.id !== id);
  });
}

function guardarGrano({ id }: Ctx) {
  const datos = {
    nombre: escrito('cg-nombre'),
    tostador: escrito('cg-tostador'),
    tueste: escrito('cg-tueste'),
  };
  if (!datos.nombre) return grave('Ponle un nombre', 'cg-nombre');
  const abierto = encendido('cg-abierto');
  const viejo = granoCafe(id);
  cerrarHoja();
  if (viejo)
    cambiar('editar el grano', 'Guardado', () =>
      Object.assign(
        granoCafe(id)!,
        datos,
        abierto ? { abierto: viejo.abierto || hoyISO(), acabado: null } : { abierto: null },
      ),
    );
  else
    cambiar('añadir un grano', `${datos.nombre}: apuntado`, () => {
      const grano = { id: idNuevo('g'), ...datos, acabado: null };
      cafeS().granos = [...cafeS().granos, { ...grano, abierto: abierto ? hoyISO() : null }].slice(
        -MAX_GRANOS,
      );
    });
}

const fechar =
  (etiqueta: string, dicho: string, cambio: () => Partial<CafeGrano>) =>
  ({ id }: Ctx) => {
    const grano = granoCafe(id);
    if (grano) cambiar(etiqueta, `${grano.nombre}: ${dicho}`, () => Object.assign(grano, cambio()));
  };

function quitarGrano({ id }: Ctx) {
  if (!granoCafe(id)) return;
  cerrarHoja();
  cambiar('quitar el grano', 'Quitado. Sus tiros se quedan', () => {
    cafeS().granos = cafeS().granos.filter(grano => grano.id !== id);
  });
}

export const acciones = {
  'cafe-nuevo-tiro': () => hojaTiro(),
  'cafe-ver-tiro': ({ id }: Ctx) => hojaTiro(id),
  'cafe-guardar-tiro': guardarTiro,
  'cafe-quitar-tiro': quitarTiro,
  'cafe-nuevo-grano': () => hojaGrano(),
  'cafe-editar-grano': ({ id }: Ctx) => hojaGrano(id),
  'cafe-guardar-grano': guardarGrano,
  'cafe-grano-abrir': fechar('abrir el grano', 'abierto', () => ({ abierto: hoyISO(), acabado: null })),
  'cafe-grano-acabado': fechar('acabar el grano', 'se acabó', () => ({ acabado: hoyISO() })),
  'cafe-quitar-grano': quitarGrano,
};
