/*
 * Registers `/invites` below the root, its page behind a dynamic import.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/invites', name: 'InvitesRoute', under: '/', load: () => import('./InvitesRoute') },
]
