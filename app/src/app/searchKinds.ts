import type { SearchKind } from '@/core/search'
import { featureRoutes } from './collected'

const modules = import.meta.glob<{ searchKinds: readonly SearchKind[] }>('../features/*/searchKinds.ts', {
  eager: true,
})

/** What can be searched for, found in the features' folders: all that a page shows. Fetched with the first search. */
export const searchKinds: readonly SearchKind[] = Object.values(modules)
  .flatMap((module) => module.searchKinds)
  .filter(({ page }) => featureRoutes.some(({ path }) => path === page))
  .sort((a, b) => a.order - b.order)
