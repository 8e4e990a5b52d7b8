// Brings a fresh machine to where the project runs: packages and, for the browser tests, Chromium.
import { execFileSync, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { buscaChromium } from './chromium.mjs';

const raiz = fileURLToPath(new URL('..', import.meta.url));
const marca = `${raiz}node_modules/.instalado`;
const huella = createHash('sha256')
  .update(readFileSync(`${raiz}package-lock.json`))
  .digest('hex');

// The mark holds the hash of the lock file as last installed, so a second run with the same lock
// skips npm, and any change to the lock installs again.
if (!existsSync(marca) || readFileSync(marca, 'utf8') !== huella) {
  execFileSync('npm', ['ci', '--no-audit', '--no-fund'], {
    cwd: raiz,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  // Comes after `npm ci`, which throws when it fails: a broken install leaves no new mark and the
  // next run tries again.
  writeFileSync(marca, huella);
}

if (process.argv.includes('--navegador') && !buscaChromium()) {
  const soyRoot = process.getuid?.() === 0;
  // Without apt-get, spawnSync does not throw but gives a null status, so other systems fall
  // through to the message below.
  if (soyRoot && spawnSync('apt-get', ['--version']).status === 0) {
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit' });
    // Results of the installs are not read; looking for Chromium again decides whether the second
    // package is needed.
    for (const paquete of ['chromium-headless-shell', 'chromium'])
      if (!buscaChromium())
        spawnSync('apt-get', ['install', '-y', '-qq', paquete], {
          stdio: 'inherit',
          env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
        });
  }
  if (!buscaChromium()) {
    console.error(
      'The browser tests need Chromium: install it (Debian: apt-get install chromium) or set CHROMIUM to its path.',
    );
    process.exit(1);
  }
}
