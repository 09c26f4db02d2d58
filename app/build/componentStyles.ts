import type { Plugin } from 'vite'

/** Puts what stands beside a component into the layer `components`, so that utility classes win over it. */
export function componentStyles(): Plugin {
  return {
    name: 'component-styles',
    enforce: 'pre',
    transform: {
      filter: { id: { include: /\/src\/.+\.css(\?|$)/, exclude: /\/src\/styles\.css|[?&]raw\b/ } },
      handler: (code) => ({ code: `@layer components {${code}}`, map: null }),
    },
  }
}
