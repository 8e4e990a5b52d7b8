export * from './ticket/casado';
export * from './ticket/foto';
export * from './ticket/lectura';
export * from './ticket/linea';
