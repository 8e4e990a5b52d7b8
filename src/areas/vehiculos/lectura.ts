import { lecturasDeKm } from '../../nucleo/hogar/vehiculos';
import type { Vehiculo } from '../../nucleo/tipos/modulos';

type Lectura = { km: number; fecha: string };

/** What was typed for the vehicle itself stands in no other record: it is kept when a newer figure takes its place. */
export function conservarLectura(v: Vehiculo) {
  const suya = { km: v.km, fecha: v.kmFecha };
  const otras = lecturasDeKm({ ...v, km: 0 });
  if (suya.km > 0 && suya.fecha && !otras.some(({ km, fecha }) => km === suya.km && fecha === suya.fecha))
    v.lecturas = [...(v.lecturas ?? []), suya];
}

/**
 * The vehicle's own reading goes forward with what was noted. When the record that had set it changes or goes, the
 * newest reading left takes its place.
 */
export function ponerLectura(v: Vehiculo, nueva?: Lectura, vieja?: Lectura) {
  if (vieja?.km && vieja.km === v.km && vieja.fecha === v.kmFecha) {
    v.km = 0;
    const [ultima] = lecturasDeKm(v);
    v.km = ultima?.km ?? 0;
    v.kmFecha = ultima?.fecha ?? '';
  }
  if (nueva && nueva.km > (v.km || 0)) {
    conservarLectura(v);
    v.km = nueva.km;
    v.kmFecha = nueva.fecha;
  }
}
