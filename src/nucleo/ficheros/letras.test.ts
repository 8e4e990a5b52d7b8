import { expect, test } from 'vitest';
import { claseDeFichero, textoDeBytes } from './letras';

const letras = (texto: string) => Uint8Array.from(texto, letra => letra.charCodeAt(0));

test.each([
  ['a PDF that lost its name', letras('%PDF-1.7\n\0'), 'pdf'],
  ['a workbook', letras('PK\x03\x04\0'), 'xlsx'],
  ['an old workbook', letras('\xd0\xcf\x11\xe0'), 'xls'],
  ['a text', letras('Fecha;Importe'), 'texto'],
  ['a text in two bytes a letter', letras('\xff\xfeF\0'), 'texto'],
  ['a photograph', letras('\xff\xd8\0\x10JFIF'), 'otro'],
])('%s is known by its first bytes', (_, bytes, clase) => expect(claseDeFichero(bytes)).toBe(clase));

test.each([
  ['UTF-8', new TextEncoder().encode('\ufeffNÓMINA')],
  ['Windows', letras('N\xd3MINA')],
  ['two bytes a letter', letras('\xff\xfeN\0\xd3\0M\0I\0N\0A\0')],
])('accents are read in %s', (_, bytes) => expect(textoDeBytes(bytes)).toBe('NÓMINA'));
