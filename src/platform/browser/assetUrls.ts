/** Where the build put each file, by its path under `assets/`. */
const urls = import.meta.glob<string>('/assets/**/*.{json,svg}', { query: '?url', import: 'default', eager: true });

export const assetUrl = (name: string): string | undefined => urls[`/assets/${name}`];
