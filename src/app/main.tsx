import { createRoot } from 'react-dom/client';
import { browserPlatform } from '#platform/platform.ts';
import './page.css';

const root = createRoot(document.querySelector('#root')!);

if (__CATALOGUE__ && /^\/catalogue(\/|$)/.test(location.pathname)) {
  const { Catalogue } = await import('./catalogue/catalogue.tsx');
  root.render(<Catalogue platform={browserPlatform} />);
} else {
  root.render(<p>Tessavel</p>);
}
