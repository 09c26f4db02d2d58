/*
 * Renders the export choices as a list and hands the actual work to `useExports`. Each file kind
 * gets a row from the same helper, which calls `save` with its kind and reflects `busy` and
 * `tooLarge` when they name that kind. Copying the link is the exception: it makes no file and
 * goes straight to the callback of the parent. The row for the camera XML appears only for cameras
 * that `readsCameraXml` accepts.
 */
import { Camera, FileImage, Image, Link, Monitor } from 'lucide-react'
import { useState } from 'react'
import { isKnownToCameraXml, readsCameraXml } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { Button, type IconComponent, InlineErrorMessage } from '@/shared/components'
import type { FrameLineSetup } from '../frameLineSetup'
import { type ExportKind, useExports } from './useExports'
import './FrameLineExportPanel.css'

/**
 * Taken from the hook's own parameter, so a new source there becomes a required prop here. The
 * file name is left out because this panel makes it.
 */
type Sources = Omit<Parameters<typeof useExports>[0], 'fileName'>

interface FrameLineExportPanelProps extends Sources {
  setup: FrameLineSetup
  onCopyLink: () => void
}

/**
 * Counted in characters of the typed name. Longer input, pasted text too, is cut in the change
 * handler, before it reaches the state.
 */
const longestName = 58

/** Everything that one can take along: for the camera, for monitors, for the first take. */
export default function FrameLineExportPanel({ onCopyLink, ...sources }: FrameLineExportPanelProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState('')
  // This `mode` is the setup's own, 'lines' or 'leader'. The sensor mode is `sources.mode` and
  // passes through to the hook untouched.
  const { cam, mode } = sources.setup
  const usualName = `${cam || 'Camera'}_FrameLines`
  // A name of blanks alone counts as none, so the placeholder is also the name that is used. With
  // no camera chosen that is "Camera_FrameLines".
  const { busy, tooLarge, save } = useExports({ ...sources, fileName: typed.trim() || usualName })

  // The primary button follows what the composer shows: in 'leader' mode it is the leader, in
  // 'lines' mode the PNG of the lines. XML and SVG stay default in both, though the comparison
  // alone would also pick them in 'lines' mode. The second button asks for a share of 0.5, which
  // halves width and height and so leaves a quarter of the pixels.
  const row = (kind: ExportKind, icon: IconComponent, label: string, purpose: string) => (
    <li>
      <Button
        icon={icon}
        busy={busy === kind}
        variant={
          (mode === 'leader') === (kind === 'leader') && kind !== 'xml' && kind !== 'svg'
            ? 'primary'
            : 'default'
        }
        onClick={() => void save(kind)}
      >
        {busy === kind ? t('frameLineComposer.drawing', 'Drawing') : label}
      </Button>
      <span className="secondary">{purpose}</span>
      {tooLarge === kind && (
        <div className="too-large">
          <InlineErrorMessage
            message={t('frameLineComposer.tooLarge', 'This browser can’t draw so large a picture')}
          />
          <Button size="sm" onClick={() => void save(kind, 0.5)}>
            {t('frameLineComposer.halfSize', 'Save at half the size')}
          </Button>
        </div>
      )}
    </li>
  )
  return (
    <div className="frame-line-export">
      <label htmlFor="flc-export-filename">{t('frameLineComposer.fileName', 'File name')}</label>
      <span className="ui-field">
        <input
          id="flc-export-filename"
          autoComplete="off"
          placeholder={usualName}
          value={typed}
          onChange={({ target }) => setTyped(target.value.slice(0, longestName))}
        />
      </span>
      <ul>
        {row(
          'lines',
          Monitor,
          t('frameLineComposer.savePng', 'Lines as PNG'),
          t('frameLineComposer.pngPurpose', 'Transparent, for monitors'),
        )}
        {readsCameraXml(cam) &&
          row(
            'xml',
            Camera,
            t('frameLineComposer.saveXml', 'Camera XML'),
            isKnownToCameraXml(cam)
              ? t('frameLineComposer.xmlPurpose', 'For the camera’s own viewfinder')
              : t('frameLineComposer.xmlUntried', 'Not tried in this camera'),
          )}
        {row(
          'svg',
          FileImage,
          t('frameLineComposer.saveSvg', 'Lines as SVG'),
          t('frameLineComposer.svgPurpose', 'Sharp at any size'),
        )}
        {row(
          'leader',
          Image,
          t('frameLineComposer.saveLeader', 'Leader as PNG'),
          t('frameLineComposer.leaderPurpose', 'In front of the first take'),
        )}
        <li>
          <Button icon={Link} onClick={onCopyLink}>
            {t('frameLineComposer.copySetup', 'Copy Setup URL')}
          </Button>
          <span className="secondary">
            {t('frameLineComposer.linkPurpose', 'Opens everything but the pictures')}
          </span>
        </li>
      </ul>
    </div>
  )
}
