export { platosDelPlanCon } from './acciones';
