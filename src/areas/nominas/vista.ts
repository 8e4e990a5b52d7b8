import type { Nomina } from '../../nucleo/tipos/dinero';

declare module '../../cascara/mundo' {
  interface Vista {
    // How the salary is drawn: what each figure counts, the month looked at, the concepts left out.
    finSueldoModo: string;
    finCascadaModo: string;
    finConcModo: string;
    finConcMes: string;
    finSinConcepto: string[];
    /** The payslip of the open preview: as it was read, or as it is stored when it is being corrected. */
    finNomina?: Nomina | null;
    /** The file chosen to be brought in, until it is stored. */
    finFichero?: File | null;
  }
}
