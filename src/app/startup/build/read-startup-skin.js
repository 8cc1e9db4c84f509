// Runs in the page's head, before anything is drawn or loaded: the first frame has the user's skin.
const startupColors = __STARTUP_COLORS__;

function readStartupSkin() {
  try {
    return localStorage.getItem('tessavel_startup_skin')?.trim();
  } catch {
    return undefined;
  }
}

const colors = startupColors[readStartupSkin()] ?? startupColors.ink;
for (const [name, color] of Object.entries(colors))
  document.documentElement.style.setProperty(name, color);
document.querySelector('meta[name="theme-color"]').content = colors['--paper'];
