import { useRef } from 'react'
import { useTranslation } from '@/i18n'
import { ToolPage } from '../kit'
import { Composer, type ComposerHandle } from './Composer'
import './FrameLineComposerRoute.css'

const head = {
  name: 'Frame Line Composer',
  path: '/tools/frame-line-composer',
  description: 'Create custom frame lines and leader for Arri, RED, and Sony cameras. Export as PNG or XML.',
  keywords: 'frame lines, camera leader, Arri XML, frame line composer, cinema camera',
}

/** Draws frame lines once, for the camera, for monitors and in front of the first take. */
export default function FrameLineComposerRoute() {
  const { t } = useTranslation()
  // The frame of the page stands still while a slider moves the lines.
  const composer = useRef<ComposerHandle>(null)
  return (
    <ToolPage
      className="frame-line-page"
      title={t('frameLineComposer.title', 'Frame Lines')}
      documentTitle={t('frameLineComposer.documentTitle', 'Frame Line & Leader Composer')}
      head={head}
      makeLink={() => composer.current?.makeLink() ?? null}
      linkLabel={t('frameLineComposer.copySetup', 'Copy Setup URL')}
    >
      <Composer ref={composer} />
    </ToolPage>
  )
}
