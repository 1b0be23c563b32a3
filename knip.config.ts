import type { KnipConfig } from 'knip'
import { screenPaths } from './scripts/vite-screens.ts'

export default {
  // The build loads screens by their routes, and the commands load their programs by name.
  entry: [
    ...screenPaths.map(path => `src${path}.vue`),
    'src/pages/dev/*.vue',
    'sandbox/{main,dev}.ts',
    'scripts/*.ts',
    'scripts/bench/bench.ts',
    'scripts/service/check.ts',
  ],
  ignoreBinaries: ['apt-get'],
  ignoreExportsUsedInFile: true,
} satisfies KnipConfig
