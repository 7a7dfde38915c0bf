// Runs before anything is drawn, so that no screen starts in the wrong theme, font or text size.
{
  const root = document.documentElement;
  let seen = {};
  try {
    seen = JSON.parse(localStorage.getItem('first-paint')) ?? {};
  } catch {
    // Unreadable or forbidden: the phone's own theme.
  }
  const dark = seen.mode === 'dark' || (seen.mode !== 'light' && matchMedia('(prefers-color-scheme: dark)').matches);
  root.dataset.theme = dark ? 'dark' : 'light';
  root.style.cssText = seen.style ?? '';

  // What the application asks of the browser first wakes up while its own code is still being read.
  for (const wake of [
    () => indexedDB.databases(),
    () => navigator.storage.getDirectory(),
    () => navigator.locks.query(),
  ])
    try {
      wake().catch(() => {}); // the application tells what is missing
    } catch {
      // an old browser
    }

  // Said only where the application takes long, or cannot load at all: to lay it out would hold up each start.
  setTimeout(() => document.querySelector('.loading')?.removeAttribute('hidden'), 6000);
}
