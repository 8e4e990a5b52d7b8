import type { Area } from '../../cascara';

export const modulos: Area['modulos'] = {
  suplementos: {
    icono: 'suplementos',
    nombre: 'Suplementación',
    de: 'Qué suplementos encajan con tus objetivos, con sus pegas y sin vender nada.',
  },
  botiquin: {
    icono: 'botiquin',
    nombre: 'Botiquín y médico',
    de: 'Lo que hay en el cajón y cuándo caduca, los tratamientos que te han mandado con sus tomas, y las citas y vacunas. No recomienda nada.',
    palabras:
      'medicinas medicacion farmacia pastillas pildora comprimidos jarabe gotas antibiotico ibuprofeno medicamentos tratamientos tomas dosis receta citas doctor vacunas caducidad',
  },
  habitos: {
    icono: 'repetir',
    nombre: 'Hábitos',
    de: 'Lo que quieres hacer a menudo —meditar, leer, salir a correr—, marcado día a día en Salud → Cuidados. Sin rachas ni marcador.',
    palabras: 'rutinas costumbres',
  },
  ciclo: {
    icono: 'ciclo',
    nombre: 'Ciclo menstrual',
    de: 'Registro del ciclo, con lo que eso cambia en la comida y en la carga de casa.',
    palabras: 'regla menstruacion periodo ovulacion',
    solo: genero => genero !== 'hombre',
  },
};
