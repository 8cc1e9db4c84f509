import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { textFiles } from './src/l10n/build/text-files-plugin.ts';
import { standIn } from './standin/plugin.ts';

export default defineConfig(({ mode }) => ({
  plugins: [react(), textFiles(), standIn()],
  define: { __CATALOGUE__: JSON.stringify(mode !== 'production') },
  build: { target: 'es2022', sourcemap: mode !== 'production', assetsInlineLimit: 0 },
  worker: { format: 'es' as const },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm', '@jsquash/jpeg'] },
}));
