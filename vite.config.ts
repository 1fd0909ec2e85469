import prefresh from '@prefresh/vite';
import { VitePWA } from 'vite-plugin-pwa';
import { defineConfig } from 'vitest/config';
import { designPx } from './scripts/design_px.ts';
import { standIn } from './server/vite_plugin.ts';

// Work in progress gets a port of its own: on the built app's port, its service worker would answer with the old build.
const address = (port: number) => ({ host: '127.0.0.1', port: Number(process.env.PORT ?? port), strictPort: true });

export default defineConfig({
  plugins: [
    await prefresh(),
    standIn(),
    VitePWA({
      registerType: 'autoUpdate', // A new version shows itself right after the start, never in the middle of a workout.
      manifest: {
        name: 'Kestune',
        short_name: 'Kestune',
        description: 'Home workouts with a coach who watches along',
        display: 'standalone',
        orientation: 'portrait',
        theme_color: '#f8f8f8',
        background_color: '#f8f8f8',
        icons: [{ src: 'icon.svg', sizes: 'any', type: 'image/svg+xml', purpose: 'any maskable' }],
      },
      workbox: {
        globPatterns: ['**/*.{html,js,css,svg,woff2}'],
        navigateFallbackDenylist: [/^\/fit\//, /^\/media\//],
        runtimeCaching: [
          {
            urlPattern: ({ request }) => request.destination === 'image',
            handler: 'CacheFirst',
            options: { cacheName: 'pictures', expiration: { maxEntries: 300, purgeOnQuotaError: true } },
          },
        ],
      },
    }),
  ],
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  css: { postcss: { plugins: [designPx()] } },
  build: { target: 'chrome120' },
  server: address(5173),
  preview: address(4173),
  test: { include: ['{src,server,tests,scripts}/**/*.test.{ts,tsx}'], setupFiles: 'scripts/test_setup.ts' },
});
