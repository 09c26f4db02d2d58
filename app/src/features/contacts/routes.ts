import { BookUser } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/contacts',
    name: 'ContactsRoute',
    place: { group: 'crew', icon: BookUser, holds: ({ contacts }) => contacts.length > 0 },
    load: () => import('./ContactsRoute'),
  },
]
