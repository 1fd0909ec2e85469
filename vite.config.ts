import { existsSync } from 'node:fs';
import prefresh from '@prefresh/vite';
import { VitePWA } from 'vite-plugin-pwa';
import { defineConfig } from 'vitest/config';
import packageJson from './package.json' with { type: 'json' };
import { designPx, layers } from './scripts/design_px.ts';
import { gamePages } from './scripts/games.ts';
import { keptPage } from './scripts/kept_page.ts';
import { sherpaOnnx } from './scripts/sherpa_onnx.ts';
import { testProjects } from './scripts/test_files.ts';
import { standIn } from './server/vite_plugin.ts';

// Work in progress gets a port of its own: on the built app's port, its service worker would answer with the old build.
const address = (port: number) => ({ host: '127.0.0.1', port: Number(process.env.PORT ?? port), strictPort: true });

// Journeys bring a voice of their own.
const hasVoice = !!process.env.JOURNEYS_PORT || existsSync('public/assets/tts/matcha-icefall-zh-en');

export default defineConfig({
  plugins: [
    await prefresh(),
    standIn(),
    sherpaOnnx(hasVoice),
    gamePages(),
    VitePWA({
      registerType: 'autoUpdate', // src/app/new_version.ts decides when it is shown.
      manifest: {
        name: 'Kestune',
        short_name: 'Kestune',
        description: 'Home workouts with a coach who watches along',
        display: 'standalone',
        orientation: 'portrait',
        theme_color: '#000000',
        background_color: '#f8f8f8',
        // Of an app whose icon is an SVG, some phones only make a link.
        icons: [
          { src: 'icon_192.png', sizes: '192x192', type: 'image/png' },
          { src: 'icon_512.png', sizes: '512x512', type: 'image/png' },
          { src: 'icon_maskable.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
        ],
      },
      strategies: 'injectManifest',
      srcDir: 'src/service_worker',
      filename: 'sw.ts',
      integration: {
        configureCustomSWViteBuild(worker) {
          worker.logLevel = 'warn';
          worker.build!.license = { fileName: 'licences/service_worker.md' };
        },
      },
      injectManifest: {
        rollupFormat: 'iife',
        injectionPoint: 'self.files',
        // Only these have other names once their content changes. Games, knowledge bases and pictures lie deeper.
        dontCacheBustURLsMatching: /^(assets|engines)\/[^/]+$/,
        globPatterns: [
          '**/*.{html,js,css,svg,png,mp3}',
          'assets/course_kb/*.json',
          'assets/{kb_coach/*,img/report_waiting}.webp', // A training may lose its connection before they are shown.
        ],
        // The page itself, which has another name there; twenty megabytes that not everyone needs, kept once they were used;
        // and what only developers open. The workers are small and new in most versions: the first training after an update
        // may have no connection.
        globIgnores: ['index.html', 'engines/!(*_worker-*)', 'assets/simulated_*'],
      },
    }),
    keptPage(),
  ],
  define: {
    'import.meta.env.PACKAGE_VERSION': JSON.stringify(packageJson.version),
    'import.meta.env.HAS_VOICE': hasVoice,
  },
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  css: { postcss: { plugins: [designPx(), layers()] } },
  build: {
    target: 'chrome120',
    license: { fileName: 'licences/app.md' },
    // Journeys also visit pages that show one part of the app alone.
    rolldownOptions: {
      input: [
        'index.html',
        ...(process.env.JOURNEYS_PORT
          ? [
              'tests/speech/index.html',
              'tests/detection/index.html',
              'tests/video/index.html',
              'tests/voice/index.html',
            ]
          : []),
      ],
    },
  },
  worker: {
    format: 'es',
    plugins: () => [sherpaOnnx(hasVoice)],
    rolldownOptions: {
      output: { entryFileNames: 'engines/[name]-[hash].js', assetFileNames: 'engines/[name]-[hash][extname]' },
    },
  },
  server: address(5173),
  preview: address(4173),
  test: {
    projects: testProjects,
    setupFiles: 'scripts/test_setup.ts',
    silent: 'passed-only',
    testTimeout: 20_000, // For busy machines: some tests compare thousands of poses.
  },
});
