import { Copy } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/templates',
    name: 'TemplatesRoute',
    place: { group: 'main', icon: Copy },
    load: () => import('./TemplatesRoute'),
  },
]
