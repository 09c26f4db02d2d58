/*
 * Shows the power result of one chosen camera, lets its battery be changed and compares it with
 * the project's other cameras. Each camera is summed up once, and the result panel, the list of
 * devices, the table and the copied text all read those summaries. The choice of camera lives in a
 * store outside this component, so tabs and table rows only write an id there. A battery edit goes
 * through the package actions, after which new cameras lead to new summaries.
 */
import { ClipboardCopy } from 'lucide-react'
import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { summarizePower } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, Skeleton } from '@/shared/components'
import { BatteryChoice, PowerResult } from '@/shared/components/power'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { ReadOnly } from '@/shared/contexts/readOnly'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { CameraPackageCompatibilityWarnings } from '../CameraPackageCompatibilityWarnings'
import { CameraTabs } from '../CameraTabs'
import { chooseCamera, useChosenCamera } from '../chosenCamera'
import { FieldRow } from '../FieldRow'
import { useProjectCameras } from '../projectCameras'
import { usePackageActions } from '../usePackageActions'
import { AllCamerasPower } from './AllCamerasPower'
import { DeviceDraws } from './DeviceDraws'
import { UserFeedbackPanel } from './UserFeedbackPanel'
import { useCopySummary } from './useCopySummary'
import '../PackageEditor.css'
import '../PackageFields.css'

/** What each camera draws, on which battery, and what all of them need for the day. */
export default function PowerSummaryTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { deviceCatalog } = useDeviceContext()
  const cameras = useProjectCameras(projectId)
  const actions = usePackageActions(projectId)
  const copySummary = useCopySummary()
  // Undefined until somebody has picked a camera in this project while the application runs.
  const chosenId = useChosenCamera(projectId)
  // Sums up all cameras and not just the chosen one, because the table needs them side by side.
  // The memo spares this work when only the choice changes.
  const powered = useMemo(
    () =>
      cameras.map((camera) => ({ ...camera, summary: summarizePower(camera.cameraPackage, deviceCatalog) })),
    [cameras, deviceCatalog],
  )
  // The stored id may be unset or belong to a camera that is gone, so the first camera stands in.
  // The result is undefined only if the project has no cameras, which the early return below deals
  // with.
  const camera = powered.find(({ id }) => id === chosenId) ?? powered[0]
  const copyLabel = t('powerSummary.actions.copy', 'Copy summary')
  // Until the catalogue is read, every device would seem to draw nothing.
  const canCopy = deviceCatalog !== null
  // Has to run before the early return, being a hook. With no camera, or before the catalogue is
  // there, it gets null instead of an action. It offers the same copying as the button in the
  // tabs.
  usePageAction(
    'beside',
    camera && canCopy ? { label: copyLabel, icon: ClipboardCopy, run: () => copySummary(camera) } : null,
  )
  // Past this point a camera is certain, which the markup and its callbacks rely on.
  if (!camera) {
    return (
      <EmptyState
        title={t('cameraPackage.noneYet', 'No camera yet')}
        description={t(
          'cameraPackage.noneYetText',
          'Add one to see its power draw and get its gear on the list.',
        )}
        action={{
          label: t('powerSummary.openCameras', 'Open Camera Package'),
          // A target of only a query keeps the current path, so this stays in the project and
          // switches the tab.
          onClick: () => navigate('?tab=camera-package'),
        }}
      />
    )
  }
  // From here on the id is that of the camera really shown, which can differ from chosenId.
  // Battery edits must use it, or they would miss the fallback camera. It is also the key of the
  // feedback panel: another camera mounts a fresh one, so figures typed for the first are not sent
  // for the second.
  const { id, cameraPackage, summary } = camera
  return (
    <div className="camera-package">
      <CameraTabs cameras={cameras} activeId={id} onSelect={(next) => chooseCamera(projectId, next)}>
        <Button
          className="views desk"
          icon={ClipboardCopy}
          disabled={!canCopy}
          onClick={() => copySummary(camera)}
        >
          {copyLabel}
        </Button>
      </CameraTabs>
      <div role="tabpanel" id="camera-panel" aria-labelledby={`camera-tab-${id}`} className="package">
        <aside className="result" aria-label={t('powerSummary.result', 'Result')}>
          <PowerResult summary={summary} anchor="power-summary">
            <CameraPackageCompatibilityWarnings cameraPackage={cameraPackage} />
          </PowerResult>
        </aside>
        <div className="build">
          <section className="ui-card form">
            <div className="package-fields">
              <FieldRow
                id={`project.cameraPackages.package:${id}.power`}
                title={t('cameraPackage.rows.power', 'Power')}
              >
                <BatteryChoice
                  {...{ cameraPackage, summary }}
                  withCount
                  onChange={(fields) =>
                    actions.change(id, Object.keys(fields).join(), (before) => ({ ...before, ...fields }))
                  }
                />
              </FieldRow>
            </div>
            {deviceCatalog && <DeviceDraws summary={summary} />}
          </section>
          {/* Until the catalogue is read, nothing is known of any device. */}
          {deviceCatalog ? (
            <AllCamerasPower
              cameras={powered}
              currentId={id}
              onOpen={(next) => chooseCamera(projectId, next)}
            />
          ) : (
            <Skeleton height={180} />
          )}
          {/* What somebody has seen on set is no part of the project. */}
          <ReadOnly value={false}>
            <UserFeedbackPanel key={id} cameraPackage={cameraPackage} />
          </ReadOnly>
        </div>
      </div>
    </div>
  )
}
