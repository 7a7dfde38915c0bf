/** Whether an address from outside may be handed to the phone: never a script, a file or an insecure page. */
export function mayOpen(address: string): boolean {
  try {
    return ['https:', 'tel:', 'mailto:'].includes(new URL(address).protocol);
  } catch {
    return false;
  }
}
