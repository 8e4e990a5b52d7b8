import { defineConfig } from 'vitest/config';
import { datosJuntos } from './herramientas/datosJuntos.ts';
import { sinRed } from './herramientas/sinRed.ts';

export default defineConfig({
  base: './',
  plugins: [datosJuntos(), sinRed()],
  build: {
    outDir: 'dist',
    emptyOutDir: true,
    target: 'es2022',
    chunkSizeWarningLimit: 2000,
    // There is one module before the first screen, and nothing to fetch ahead of it.
    modulePreload: { polyfill: false },
  },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'unidades',
          include: ['src/**/*.test.ts', 'herramientas/**/*.test.ts'],
          // A busy machine takes its time over the longest ones.
          testTimeout: 120_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'navegador',
          include: ['pruebas/**/*.test.ts'],
          // A busy machine takes its time here, too.
          testTimeout: 120_000,
          hookTimeout: 120_000,
          expect: { poll: { timeout: 10_000 } },
        },
      },
    ],
  },
});
