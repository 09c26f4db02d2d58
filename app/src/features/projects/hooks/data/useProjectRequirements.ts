import { useContext, useMemo } from 'react'
import { updateProject, useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { appContexts } from '@/shared/contexts/appContexts'
import type { Project } from '@/types'
import { regenerateAllPackageGear, updateCameraPackage } from '../../utils/cameraPackageOps'
import { getRequirementPath, readRequirements, setRequirementPath } from '../../utils/requirementRecord'

/** The requirements of a project. Each change brings the gear list in line in the same undo step. */
export function useProjectRequirements(projectId: string | undefined) {
  const { t } = useTranslation()
  const stored = useProject(projectId)?.projectRequirements
  // Read directly: the requirements work without a catalogue too.
  const deviceCatalog = useContext(appContexts.devices)?.deviceCatalog ?? null
  const requirements = useMemo(() => readRequirements(stored), [stored])

  const actions = useMemo(() => {
    const change = (path: string, update: (project: Project) => Project) => {
      if (projectId)
        updateProject(projectId, update, {
          actionDescription: t('gearList.undo.requirements', 'Change requirements'),
          historyKey: `requirements:${path}`,
        })
    }
    return {
      /** Sets a value of the whole project, by a path such as "cameraSpecs.deliveryResolution". */
      setRequirement: (path: string, value: unknown) =>
        change(path, (project) =>
          regenerateAllPackageGear(
            {
              ...project,
              projectRequirements: setRequirementPath(
                readRequirements(project.projectRequirements),
                path,
                value,
              ),
            },
            deviceCatalog,
          ),
        ),
      /** Sets a value of one camera, by a path such as "rigging.scenarios". */
      setPackageRequirement: (packageId: string, path: string, value: unknown) =>
        change(`${packageId}.${path}`, (project) =>
          updateCameraPackage({
            project,
            packageId,
            deviceCatalog,
            update: (cameraPackage) => setRequirementPath(cameraPackage, path, value),
          }),
        ),
    }
  }, [projectId, deviceCatalog, t])

  return {
    requirements,
    getRequirement: (path: string) => getRequirementPath(requirements, path),
    ...actions,
  }
}
