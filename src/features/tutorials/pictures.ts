const files = import.meta.glob<string>('../../../assets/tutoriels/*.webp', {
  query: '?url',
  import: 'default',
  eager: true,
});

/** Where the picture of a step lies; nothing while it has not been made. */
export const pictureOf = (capture: string): string | undefined => files[`../../../assets/tutoriels/${capture}.webp`];
