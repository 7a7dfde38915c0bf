export const greetingForHour = (hour: number): 'Bonjour' | 'Bonsoir' => (hour > 4 && hour < 18 ? 'Bonjour' : 'Bonsoir');

/** `Bonjour, Awa !` */
export const buildGreetingLine = (greeting: string, firstName: string | undefined): string =>
  `${greeting}${firstName?.trim() ? `, ${firstName.trim()}` : ''} !`;

/** Of the first two names of the profile, else of the first name; may be empty. */
export function profileInitials(fullName: string, firstName = ''): string {
  const names = fullName.trim().split(/\s+/).filter(Boolean);
  const shown = names.length > 0 ? names.slice(0, 2) : [firstName.trim()];
  return shown.map((name) => (Array.from(name)[0] ?? '').toUpperCase()).join('');
}
