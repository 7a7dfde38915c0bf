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
}
