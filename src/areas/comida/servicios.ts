// What other areas may ask of the menu. Each file tells what it holds in its first lines.

export * from './contexto';
export * from './escasez';
export * from './hogar';
export * from './hueco';
export * from './jornada';
export * from './mesa';
export * from './mesaCorta';
export * from './objetivos';
export * from './plan';
export * from './planeado';
export * from './temporada';
export * from './textos';
export * from './vispera';
