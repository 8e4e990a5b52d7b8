import { build, runnerImport } from 'vite';

if (!process.env.OLVA_DIST) await build({ logLevel: 'warn' });
await runnerImport('./herramientas/bench.ts');
