/*
 * Joins the two halves of the shimming guide. `useToolSetup` holds the setup; the fields alter it
 * through `change`, and the result is computed anew from the setup it gets, so neither half knows
 * the other.
 */
import { useTranslation } from '@/i18n'
import { ToolColumns, ToolPage, useToolSetup } from '../kit'
import { ShimFields } from './ShimFields'
import { ShimResult } from './ShimResult'
import { shimTool } from './shimSetup'

const head = {
  name: 'Lens Shimming Guide',
  path: '/tools/shimming-guide',
  description:
    'Turn one look at a focus chart into the flange focal distance error of a lens mount and the shims that put it right.',
  keywords: 'shimming, flange focal distance, back focus, PL mount, shim kit, cinema lens, focus scale',
}

/**
 * The default export, because `route.ts` imports this module lazily as a page.
 */
export default function ShimmingGuideRoute() {
  const { t } = useTranslation()
  const { setup, change, makeLink } = useToolSetup(shimTool)
  return (
    <ToolPage
      tour="shimming-guide"
      title={t('shims.title', 'Shimming Guide')}
      head={head}
      makeLink={makeLink}
    >
      <ToolColumns result={<ShimResult setup={setup} />}>
        <ShimFields setup={setup} change={change} />
      </ToolColumns>
    </ToolPage>
  )
}
