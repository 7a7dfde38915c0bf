// Base UI registers these as it draws the first sheet, and the browser then looks at the style of the whole page again.
const lengths = ['--drawer-swipe-movement-x', '--drawer-swipe-movement-y', '--drawer-snap-point-offset'];
const numbers = { '--drawer-swipe-progress': '0', '--drawer-swipe-strength': '1' };

if ('registerProperty' in (globalThis.CSS ?? {})) {
  for (const name of lengths) CSS.registerProperty({ name, syntax: '<length>', inherits: false, initialValue: '0px' });
  for (const [name, initialValue] of Object.entries(numbers))
    CSS.registerProperty({ name, syntax: '<number>', inherits: false, initialValue });
}
