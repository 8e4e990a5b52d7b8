// Creates the Android project, or brings it up to date: the built web app, the plugins, and what Android must be told,
// which stands in main/. Nothing in android/ is kept by hand, so it can be deleted and made again.

import { execFileSync } from 'node:child_process';
import { copyFileSync, cpSync, existsSync, globSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

const MAIN = 'android/app/src/main';
/** What the health plugin may ask for, of all that it could. */
const SALUD =
  /\.(READ_(WEIGHT|SLEEP|EXERCISE|STEPS|DISTANCE|(ACTIVE|TOTAL)_CALORIES_BURNED|(RESTING_)?HEART_RATE|HEART_RATE_VARIABILITY|BLOOD_PRESSURE|OXYGEN_SATURATION)|WRITE_(NUTRITION|HYDRATION|WEIGHT))$/;

const lee = fichero => readFileSync(fichero, 'utf8');
function cambia(fichero, ...cambios) {
  let texto = lee(fichero);
  for (const [de, a] of cambios) {
    if (!de.test(texto)) throw new Error(`${fichero} lacks ${de}`);
    texto = texto.replace(de, a);
  }
  writeFileSync(fichero, texto);
}

if (!existsSync('../dist/index.html'))
  throw new Error('The web app comes first: npm run build, one folder up.');
// As on a build machine, where the tool neither asks questions nor reports to its maker.
execFileSync('cap', [existsSync('android') ? 'sync' : 'add', 'android'], {
  stdio: 'inherit',
  env: { ...process.env, CI: '1' },
});

for (const deFabrica of globSync(`${MAIN}/res/{drawable,mipmap}*`)) rmSync(deFabrica, { recursive: true });
cpSync('main', MAIN, { recursive: true });
const permisos = lee('node_modules/@capgo/capacitor-health/android/src/main/AndroidManifest.xml').matchAll(
  /<uses-permission android:name="(.+)"/g,
);
const sobran = [...permisos].map(([, permiso]) => permiso).filter(permiso => !SALUD.test(permiso));
cambia(`${MAIN}/AndroidManifest.xml`, [
  /(?=<\/manifest>)/,
  sobran.map(permiso => `    <uses-permission android:name="${permiso}" tools:node="remove" />\n`).join(''),
]);

const [{ version }] = JSON.parse(lee('../public/data/cambios.json')).versiones;
const [mayor, menor, parche] = version.split('.').map(Number);
cambia(
  'android/app/build.gradle',
  [/versionCode .+/, `versionCode ${(mayor * 100 + menor) * 100 + parche}`],
  [/versionName .+/, `versionName "${version}"`],
);
cambia(
  'android/variables.gradle',
  // Android 8: the health plugin asks for it.
  [/minSdkVersion = .+/, 'minSdkVersion = 26'],
  [/(\s+rgcfaIncludeGoogle = true)?\s+\}/, '\n    rgcfaIncludeGoogle = true\n}'],
);

// The owner's own, and never in git: without it everything works but the sign-in.
if (existsSync('google-services.json'))
  copyFileSync('google-services.json', 'android/app/google-services.json');
