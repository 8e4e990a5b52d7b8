// Builds the app and serves it on localhost.
import { build, preview } from 'vite';

await build({ logLevel: 'warn' });
const servidor = await preview({ preview: { port: Number(process.env.PORT ?? 4173), host: '127.0.0.1' } });
const direccion = servidor.resolvedUrls?.local[0] ?? '';
console.log(`Olva: ${direccion}\nDemo household: ${direccion}?demo`);
