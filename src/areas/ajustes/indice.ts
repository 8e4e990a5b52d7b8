import { D, equipoDe, type FilaIndice, listaIndice, modulo, pon, S } from '../../cascara';
import { comensalesDe } from '../../nucleo/comida/raciones';
import { cuantos, num } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import type { ModuloId } from '../../nucleo/modulos';
import { quienAsiste } from '../asistente/servicios';
import { objetivos } from '../comida/servicios';
import { tarjetaCuenta } from '../cuenta/servicios';
import { resumenAjustesSalud } from '../salud/servicios';
import { resumenModulos } from './modulos';

function resumenComida(): string {
  const { kcal, proteina } = objetivos();
  const comensales = comensalesDe(S.perfil?.comensales);
  const cocina = D.disponibilidad.equipo.filter(({ id }) => equipoDe(id)).length;
  return `${num(kcal)} kcal · ${num(proteina)} g · ${comensales > 1 ? `para ${comensales}` : `${cocina} en la cocina`}`;
}

function resumenCompra(): string {
  return cuantos((S.tiendas ?? D.tiendas.activas_por_defecto).length, 'supermercado', 'supermercados');
}

function resumenAsistente(): string {
  const quien = quienAsiste();
  return quien ? `${quien.proveedor} · ${quien.modelo}` : 'Falta la clave';
}

function resumenPresencia(): string {
  const redes = S.avisos?.ssids ?? [];
  if (!S.avisos?.llegada || !redes.length) return 'Sin configurar';
  return redes.length === 1 ? `Vigilando «${redes[0]}»` : `Vigilando ${redes.length} redes`;
}

function resumenAvisos(): string {
  const { on, hora, despertar } = S.avisos;
  if (!on) return 'Desactivados';
  return `Todos los días a ${despertar && modulo('presencia') ? 'tu hora de levantarte' : `las ${hora}`}`;
}

const siEncendido = (id: ModuloId, fila: () => FilaIndice): FilaIndice[] => (modulo(id) ? [fila()] : []);

const filas = (): FilaIndice[] => [
  { destino: 'aj-perfil', icono: 'ajustes', etiqueta: 'Perfil', resumen: resumenModulos() },
  {
    destino: 'aj-salud',
    icono: 'salud',
    etiqueta: 'Salud',
    resumen: resumenAjustesSalud(),
  },
  { destino: 'aj-comida', icono: 'huevofrito', etiqueta: 'Comida', resumen: resumenComida() },
  { destino: 'aj-compra', icono: 'tienda', etiqueta: 'Compra', resumen: resumenCompra() },
  {
    destino: 'aj-avisos',
    icono: 'campana',
    etiqueta: 'Avisos',
    resumen: resumenAvisos(),
  },
  ...siEncendido('asistente', () => ({
    destino: 'aj-asistente',
    icono: 'info',
    etiqueta: 'Asistente',
    resumen: resumenAsistente(),
  })),
  ...siEncendido('presencia', () => ({
    destino: 'aj-presencia',
    icono: 'casa',
    etiqueta: 'Al llegar a casa',
    resumen: resumenPresencia(),
  })),
  {
    destino: 'aj-datos',
    icono: 'descargar',
    etiqueta: 'Mis datos',
    resumen: 'Copias, registro y empezar de cero',
  },
];

export function renderAjustes() {
  pon('aj-cuenta', tarjetaCuenta());
  pon('aj-indice', html`<div class="card">${listaIndice(filas())}</div>`);
}
