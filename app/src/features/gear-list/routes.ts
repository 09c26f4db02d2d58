/*
 * Lists the template page's route; its code is imported on `load`.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/templates/:templateId',
    name: 'TemplateRoute',
    load: () => import('./template/TemplateRoute'),
  },
]
