import type { FeatureRoute } from '@/shared/contexts/registries'

// The navigation lists neither: Help leads administrators there.
export const routes: FeatureRoute[] = [
  { path: '/admin/feedback', name: 'AdminFeedbackRoute', load: () => import('./AdminFeedbackRoute') },
  {
    path: '/admin/search-analytics',
    name: 'AdminSearchAnalyticsRoute',
    load: () => import('./AdminSearchAnalyticsRoute'),
  },
]
