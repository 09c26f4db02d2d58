/*
 * Registers the asset page, which needs the expenses; the page and its count are loaded by dynamic
 * import.
 */
import { Boxes } from 'lucide-react'
import { expenses } from '@/data/records/expenses'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/assets',
    name: 'AssetsRoute',
    needs: [expenses],
    place: { group: 'books', icon: Boxes, loadCount: () => import('./OpenQuestions') },
    load: () => import('./AssetsRoute'),
  },
]
