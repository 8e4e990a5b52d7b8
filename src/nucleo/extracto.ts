export { aCentsTxt, aISOFecha } from './extracto/celdas';
