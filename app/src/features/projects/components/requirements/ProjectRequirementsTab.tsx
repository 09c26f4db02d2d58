import { Plus } from 'lucide-react'
import { useId, useMemo, useState } from 'react'
import { useProject } from '@/core/projects'
import { normalizeCameraPackage } from '@/data/normalizers'
import { useTranslation } from '@/i18n'
import { Button, cameraClass, TabBar, Tape } from '@/shared/components'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import {
  allCameraPackages,
  assignCameraPackageLetters,
  cameraLabelOf,
} from '@/shared/utils/project/cameraLetters'
import { addCameraPackage } from '@/shared/utils/project/cameraPackages'
import { useProjectRequirements } from '../../hooks/data'
import { CameraForm } from './CameraForm'
import { ProductionForm } from './ProductionForm'
import { RequirementsResult } from './RequirementsResult'
import './requirements.css'

const production = 'production'

interface RequirementsTabProps extends ProjectTabProps {
  /** For those who may look only. */
  isReadOnly?: boolean
}

/** What the shoot needs before any gear is picked: once for the production, and for every camera. */
export default function ProjectRequirementsTab({ projectId, isReadOnly = false }: RequirementsTabProps) {
  const { t } = useTranslation()
  const id = useId()
  const settings = useProject(projectId)?.settings
  const api = useProjectRequirements(projectId)
  const [chosenId, setChosenId] = useState(production)
  const cameras = useMemo(() => {
    const letters = assignCameraPackageLetters({ settings })
    return allCameraPackages({ settings }).map((cameraPackage, position) => ({
      id: cameraPackage.id,
      cameraPackage,
      ...(letters.get(cameraPackage.id) ?? { index: position, letter: '' }),
    }))
  }, [settings])
  const camera = cameras.find((entry) => entry.id === chosenId)
  const activeId = camera?.id ?? production
  const cameraPackage = useMemo(() => camera && normalizeCameraPackage(camera.cameraPackage), [camera])

  const addCamera = () =>
    api.changeProject('cameraPackages', (project) => {
      const added = addCameraPackage(project)
      setChosenId(added.cameraPackage.id)
      return added.project
    })
  return (
    <div className="requirements">
      <div className="req-tabs">
        <TabBar
          label={t('project.requirements.parts', 'Production and cameras')}
          idBase={id}
          activeId={activeId}
          onSelect={setChosenId}
          tabs={[
            { id: production, label: t('project.requirements.production', 'Production') },
            ...cameras.map(({ id, cameraPackage, index, letter }) => ({
              id,
              label: cameraPackage.label || cameraLabelOf(letter),
              icon: <Tape camera={index} letter={letter} size="md" decorative />,
              cameraClass: cameraClass(index),
            })),
          ]}
        />
        {!isReadOnly && (
          <Button variant="quiet" icon={Plus} onClick={addCamera}>
            {t('project.requirements.addCamera', 'Add Camera Package')}
          </Button>
        )}
      </div>
      <div className="req-page" role="tabpanel" id={`${id}-panel`} aria-labelledby={`${id}-${activeId}`}>
        <RequirementsResult projectId={projectId} letter={camera?.letter} />
        <fieldset className="ui-card req-form" disabled={isReadOnly}>
          {cameraPackage ? (
            <CameraForm key={cameraPackage.id} cameraPackage={cameraPackage} api={api} />
          ) : (
            <ProductionForm projectId={projectId} cameras={cameras} api={api} />
          )}
        </fieldset>
      </div>
    </div>
  )
}
