import type { Nomina } from '../../tipos/dinero';

/** A year and a month, perhaps a day, and no further digit: the number of a payslip is no month. */
const MES_EN_NOMBRE = /(20\d{2})-?(0[1-9]|1[0-2])(?:-?(?:0[1-9]|[12]\d|3[01]))?(?!\d)/;

/** A payslip that does not say its month takes it from the name of its file. */
export function conMesDelNombre<T extends Nomina>(nomina: T, nombre: string): T {
  const hallado = nomina.mes ? null : MES_EN_NOMBRE.exec(nombre);
  if (!hallado) return nomina;
  const mes = `${hallado[1]}-${hallado[2]}`;
  const dudas = (nomina.dudas ?? []).filter(duda => !/el mes/i.test(duda));
  return {
    ...nomina,
    mes,
    dudas: [...dudas, `el recibo no dice de qué mes es: lo he tomado del nombre del fichero (${mes})`],
  };
}
