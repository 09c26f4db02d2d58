/*
 * Shows the requirements form with one tab for the production and one for each camera. The chosen
 * id selects the camera, whose normalized package goes to CameraForm; without a camera,
 * ProductionForm is shown. Both forms write through the same api, and the result above them
 * follows the choice by the camera's letter. Reading only removes the button for adding cameras
 * and is passed on to the form sections.
 */
import { Plus } from 'lucide-react'
import { useMemo, useState } from 'react'
import { normalizeCameraPackage } from '@/data/normalizers'
import { addCameraPackage } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { CameraTabs } from '../CameraTabs'
import { chooseCamera } from '../chosenCamera'
import { useProjectCameras } from '../projectCameras'
import { CameraForm } from './CameraForm'
import { FormSections } from './controls/FormSection'
import { ProductionForm } from './ProductionForm'
import { RequirementsResult } from './RequirementsResult'
import { useProjectRequirements } from './useProjectRequirements'
import './ProjectRequirementsTab.css'

/**
 * Shares the state with the ids of the cameras, so no camera may have this id.
 */
const production = 'production'

interface RequirementsTabProps extends ProjectTabProps {
  /** The member may look at the requirements only. */
  isReadOnly?: boolean
}

/** What the shoot needs before any gear is picked: once for the production, and for every camera. */
export default function ProjectRequirementsTab({ projectId, isReadOnly = false }: RequirementsTabProps) {
  const { t } = useTranslation()
  const api = useProjectRequirements(projectId)
  const cameras = useProjectCameras(projectId)
  const [chosenId, setChosenId] = useState(production)
  // If the chosen camera is deleted, nothing is found and the production is shown, without the
  // state having to be reset. The tabs and the panel use activeId for that reason, not chosenId.
  const camera = cameras.find(({ id }) => id === chosenId)
  const activeId = camera?.id ?? production
  // Stays undefined for the production, which is what picks the form below. The memo hands the
  // form the same package until the camera itself changes.
  const cameraPackage = useMemo(() => camera && normalizeCameraPackage(camera.cameraPackage), [camera])

  const select = (id: string) => {
    setChosenId(id)
    // The production is no camera, so going there leaves the camera chosen last for this project
    // as it was.
    if (id !== production) chooseCamera(projectId, id)
  }
  const addCamera = () =>
    api.changeProject('cameraPackages', (project) => {
      const added = addCameraPackage(project)
      // The id exists only once the package has been made, so the choice is made inside the
      // update. Until the new camera is among the cameras, the production counts as active.
      select(added.cameraPackage.id)
      return added.project
    })
  const addLabel = t('project.requirements.addCamera', 'Add Camera Package')
  // The key gives each camera a form of its own: switching tabs mounts it anew, so no local state
  // of one camera's fields is carried over to another. The record id changes along with the tab.
  return (
    <div className="requirements">
      <CameraTabs
        cameras={cameras}
        first={{ id: production, name: t('project.requirements.production', 'Production') }}
        activeId={activeId}
        onSelect={select}
      >
        {!isReadOnly && (
          <Button
            data-edits
            variant="quiet"
            icon={Plus}
            className="add"
            aria-label={addLabel}
            onClick={addCamera}
          >
            <span className="desk">{addLabel}</span>
          </Button>
        )}
      </CameraTabs>
      <div className="req-page" role="tabpanel" id="camera-panel" aria-labelledby={`camera-tab-${activeId}`}>
        <RequirementsResult projectId={projectId} letter={camera?.letter} />
        <div className="ui-card req-form whole-names">
          <FormSections
            recordId={camera ? `project.cameraPackages.package:${camera.id}` : 'project.requirements'}
            isReadOnly={isReadOnly}
          >
            {cameraPackage ? (
              <CameraForm key={cameraPackage.id} cameraPackage={cameraPackage} api={api} />
            ) : (
              <ProductionForm projectId={projectId} cameras={cameras} api={api} />
            )}
          </FormSections>
        </div>
      </div>
    </div>
  )
}
