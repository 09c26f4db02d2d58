/*
 * Puts the frame line page together around one setup from useToolSetup, which the camera row, the
 * line editor and the leader fields all change through the same function. useSensorMode derives
 * the sensor mode from that setup, and the previews and the export depend on it. The desk shows
 * either lines or leader, with a preview on one side and the matching fields in the panel. The
 * export dialog is opened from the page's export action and gets the same setup, mode and
 * pictures.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import { catalogLenses } from '@/data/devices'
import { mostLines } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { Dialog, EmptyState, Segmented, ToggleSwitch } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { copyToolLink, ToolPage, useToolSetup } from '../kit'
import { CameraRow } from './CameraRow'
import { frameLineTool } from './frameLineSetup'
import { LeaderFields } from './leader/LeaderFields'
import { LeaderPreview } from './leader/LeaderPreview'
import { shownPictures, useLeaderPictures } from './leader/useLeaderPictures'
import { AddLine } from './lines/AddLine'
import { LineFields } from './lines/LineFields'
import { LineFigures } from './lines/LineFigures'
import { LineList } from './lines/LineList'
import { useFrameLines } from './lines/useFrameLines'
import { LinesPreview } from './stage/LinesPreview'
import { useSensorMode } from './useSensorMode'
import './FrameLineComposerRoute.css'

/** The dialog opens once its code is there. */
const FrameLineExportPanel = lazyWithRetry(() => import('./export/FrameLineExportPanel'), {
  componentName: 'FrameLineExportPanel',
})

/**
 * Built once outside the component, so each render passes the same object.
 */
const head = {
  name: 'Frame Line Composer',
  path: '/tools/frame-line-composer',
  description: 'Create custom frame lines and leader for Arri, RED, and Sony cameras. Export as PNG or XML.',
  keywords: 'frame lines, camera leader, Arri XML, frame line composer, cinema camera',
}

/** Draws frame lines once, for the camera, for monitors and in front of the first take. */
export default function FrameLineComposerRoute() {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [isExporting, setIsExporting] = useState(false)
  const { setup, change, makeLink } = useToolSetup(frameLineTool)
  // The setup's own mode is the view, 'lines' or 'leader', and is renamed here because mode below
  // means the sensor mode.
  const { cam, sm, lens, sq, lines, cm, mode: view } = setup
  // Has no value while the setup leads to no sensor mode. Export is then disabled, and a
  // placeholder takes the place of the preview.
  const mode = useSensorMode(setup)
  // selected can be missing, so the line's fields and figures are drawn only when there is one.
  // All edits to lines go through actions, which are built on change.
  const { selected, actions } = useFrameLines(lines, change)
  const { deviceCatalog } = useDeviceContext()
  // Lenses are matched by name, so one that the catalogue doesn't have gives undefined. hasCircle
  // is then false, and the camera row says that the image circle isn't known.
  const chosenLens = catalogLenses(deviceCatalog).find(({ name }) => name === lens)
  const leaderPictures = useLeaderPictures()
  // Chosen with the setup's lo and shared by the leader preview and the export. LeaderFields gets
  // the whole of leaderPictures instead, since that is where they are managed.
  const pictures = shownPictures(leaderPictures.pictures, setup.lo)

  usePageExport({
    paper: {
      label: t('frameLineComposer.export', 'Export'),
      icon: Download,
      disabledReason: mode ? undefined : t('frameLineComposer.cameraFirst', 'Choose a camera first'),
      make: async () => {
        // Waiting here means the dialog opens with its content ready. If loading fails, the line
        // below isn't reached and the dialog stays closed.
        await FrameLineExportPanel.preload()
        setIsExporting(true)
      },
    },
  })
  // Made once and placed in one of two spots: above the desk on wide screens, or folded into the
  // panel on a phone, where the fold's title still names the camera and mode.
  const camera = (
    <CameraRow
      cam={cam}
      sm={sm}
      lens={lens}
      sq={sq}
      hasCircle={Boolean(chosenLens?.imageCircleMm)}
      onChange={change}
    />
  )
  // The desk tests for the catalogue before the mode, as otherwise a camera that is merely still
  // loading would be reported as gone from the library. The dialog needs both isExporting and a
  // mode, so it also disappears when the mode does.
  return (
    <ToolPage
      tour="frame-line-composer"
      className="frame-line-page"
      title={t('frameLineComposer.title', 'Frame Lines')}
      documentTitle={t('frameLineComposer.documentTitle', 'Frame Line & Leader Composer')}
      head={head}
      makeLink={makeLink}
      linkLabel={t('frameLineComposer.copySetup', 'Copy Setup URL')}
    >
      {!isPhone && camera}
      <div className="frame-line-desk">
        {!deviceCatalog ? (
          <div className="picture-stage" /> // the catalogue is still on its way
        ) : !mode ? (
          <NoCamera camera={cam} />
        ) : view === 'leader' ? (
          <LeaderPreview setup={setup} mode={mode} pictures={pictures} />
        ) : (
          <LinesPreview mode={mode} lines={lines} squeeze={sq} hasCenter={cm} lens={chosenLens} />
        )}
        <div className="panel">
          {isPhone && <Fold title={[cam, sm].filter(Boolean).join(', ')}>{camera}</Fold>}
          <header>
            <Segmented
              label={t('frameLineComposer.view', 'View')}
              value={view}
              onChange={(next) => change({ mode: next })}
              segments={[
                { value: 'lines', label: t('frameLineComposer.lines', 'Lines') },
                { value: 'leader', label: t('frameLineComposer.leader', 'Leader') },
              ]}
            />
            {view === 'lines' && <AddLine isFull={lines.length >= mostLines} onAdd={actions.add} />}
          </header>
          {view === 'leader' ? (
            <LeaderFields setup={setup} onChange={change} pictures={leaderPictures} />
          ) : (
            <>
              <LineList lines={lines} selectedId={selected?.id} mode={mode} squeeze={sq} actions={actions} />
              {selected && (
                <LineFields line={selected} lines={lines} mode={mode} squeeze={sq} actions={actions} />
              )}
              {selected && mode && <LineFigures line={selected} mode={mode} squeeze={sq} />}
              <ToggleSwitch
                className="center"
                label={t('frameLineComposer.centerMark', 'Mark the center')}
                checked={cm}
                onChange={() => change({ cm: !cm })}
              />
            </>
          )}
        </div>
      </div>
      {mode && isExporting && (
        <Dialog
          title={t('frameLineComposer.exportTitle', 'Export frame lines')}
          isOpen
          keepsKeyboardClosed
          onClose={() => setIsExporting(false)}
        >
          <FrameLineExportPanel
            setup={setup}
            mode={mode}
            pictures={pictures}
            onCopyLink={() => copyToolLink(makeLink())}
          />
        </Dialog>
      )}
    </ToolPage>
  )
}

/** Also shown for a link from somebody whose library has other cameras. */
function NoCamera({ camera }: { camera: string }) {
  // An empty camera name means that nothing was chosen, and the text explains why a camera is
  // needed. With a name, the camera was chosen but gave no sensor mode, so the text names it.
  const { t } = useTranslation()
  return (
    <EmptyState
      title={t('frameLineComposer.cameraFirst', 'Choose a camera first')}
      description={
        camera
          ? t('frameLineComposer.cameraGone', '{camera} is not in your library in this mode', { camera })
          : t('frameLineComposer.cameraWhy', 'Its sensor gives the shape of the picture')
      }
    />
  )
}
