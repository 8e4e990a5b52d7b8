/**
 * Types chromium.mjs for TypeScript callers, who must expect undefined where no Chromium is found.
 */
export function buscaChromium(): string | undefined;
