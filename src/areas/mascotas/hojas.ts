import {
  botonGuardar,
  botonQuitar,
  campoCuando,
  campoLista,
  campoNumero,
  campoTexto,
  delCatalogo,
  hoja,
  icoSeguro,
  lista,
  toque,
} from '../../cascara';
import { textoFrec } from '../../nucleo/casa/tareas';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type PlantillaTarea, pesoDe } from '../../nucleo/hogar/mascotas';
import { html } from '../../nucleo/html';
import { kilos, mascota, tipoDeLaMascota, tiposMascota } from './estado';

export function hojaMascota(id = '') {
  const m = mascota(id);
  const tipo = m?.tipo ?? 'perro';
  hoja(
    m?.nombre ?? 'Nuevo animal',
    m
      ? 'El tipo decide qué tareas y qué vacunas se te proponen.'
      : 'Con el nombre y el tipo basta; lo demás se rellena cuando lo tengas a mano.',
    html`
      <input type="hidden" id="ma-id" value="${esc(m?.id)}">
      ${campoTexto('ma-nombre', 'Nombre', m?.nombre, 'Lola')}
      ${campoLista('ma-tipo', 'Qué es', delCatalogo(tiposMascota(), tipo, 'Otro animal'), tipo)}
      ${campoTexto('ma-raza', 'Raza', m?.raza)}
      <div class="pila">
        ${campoCuando('ma-nacimiento', 'Nació el', 'date', m?.nacimiento)}
        <p class="hint">
          Si es adoptado y no sabes cuándo nació, déjalo en blanco: la app prefiere no decir la edad a decirla mal.
        </p>
      </div>
      ${campoTexto('ma-vet', 'Veterinario', m?.vet)}
      ${campoTexto('ma-chip', 'Chip', m?.chip)}
      ${campoTexto('ma-notas', 'Nota', m?.notas, 'Alérgico al pollo')}
      ${m && botonQuitar('Quitar este animal', toque('quitar-mascota', { id }))}
      ${botonGuardar(toque('guardar-mascota'))}
    `,
  );
}

const cadaCuanto = ({ veces = 1, frecuencia = 1, minutos = 5 }: PlantillaTarea): string =>
  `${veces > 1 ? `${veces} veces al día` : textoFrec(frecuencia)} · ${minutos} min`;

export function hojaTareasMascota(id: string | undefined) {
  const m = mascota(id);
  if (!m) return;
  const tipo = tipoDeLaMascota(m);
  hoja(
    `Tareas de ${m.nombre}`,
    'Lo que marques aparece en Casa con las demás tareas del día',
    html`
      <input type="hidden" id="mt-id" value="${esc(m.id)}">
      <div class="card">
        ${lista(
          tipo.tareas.map(
            t => html`
              <label class="fila">
                ${icoSeguro(t.icono ?? tipo.icono, { tam: 20 })}
                <span class="fila-t"><b>${esc(t.nombre)}</b><small>${esc(cadaCuanto(t))}</small></span>
                <input
                  type="checkbox"
                  class="mt-check"
                  value="${esc(t.id)}"${m.tareas.includes(t.id) && html` checked`}
                >
              </label>
            `,
          ),
        )}
      </div>
      <p class="hint">
        Desmarcar una la quita de Casa pero no borra lo que ya hiciste: si la vuelves a marcar, sigue por donde iba.
      </p>
      ${botonGuardar(toque('guardar-tareas-mascota'))}
    `,
  );
}

export function hojaPesoMascota(id: string | undefined) {
  const m = mascota(id);
  if (!m) return;
  const peso = pesoDe(m);
  hoja(
    `Peso de ${m.nombre}`,
    peso ? `La última: ${kilos(peso.kg)} el ${fechaClara(peso.iso)}` : '',
    html`
      <input type="hidden" id="mp-id" value="${esc(m.id)}">
      <div class="campos">
        ${campoNumero({ id: 'mp-kg', etiqueta: 'Kilos', valor: peso?.kg, unidad: 'kg' })}
        ${campoCuando('mp-fecha', 'Cuándo', 'date', hoyISO())}
      </div>
      ${botonGuardar(toque('guardar-peso-mascota'))}
    `,
  );
}

export function hojaSanidad(id: string, k: string) {
  const m = mascota(id);
  const item = m && tipoDeLaMascota(m).sanidad.find(una => una.id === k);
  if (!m || !item) return;
  hoja(
    item.nombre,
    m.nombre,
    html`
      <input type="hidden" id="ms-id" value="${esc(id)}">
      <input type="hidden" id="ms-que" value="${esc(k)}">
      ${campoCuando('ms-fecha', '¿Qué día fue?', 'date', hoyISO())}
      ${botonGuardar(toque('guardar-sanidad'))}
    `,
  );
}
