/** Where the build put each file, by its path under `assets/`. The courses come from the backend, which keeps the answers. */
const urls = import.meta.glob<string>(
  ['/assets/**/*.json', '!/assets/data/formation/**', '!/assets/data/dictionnaire_*'],
  {
    query: '?url',
    import: 'default',
    eager: true,
  },
);

export const assetUrl = (name: string): string | undefined => urls[`/assets/${name}`];
