/** The setting `VITE_…` of a build, or what holds without it. */
export const buildSetting = (name: string, otherwise: string): string =>
  (import.meta.env[`VITE_${name}`] as string | undefined) ?? otherwise;
