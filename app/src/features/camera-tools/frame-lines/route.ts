/*
 * Describes the composer's route, whose component is imported only when load is called.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const route: FeatureRoute = {
  path: '/tools/frame-line-composer',
  name: 'FrameLineComposerRoute',
  load: () => import('./FrameLineComposerRoute'),
}
