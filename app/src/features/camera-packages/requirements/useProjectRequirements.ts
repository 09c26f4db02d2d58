import { useContext, useMemo } from 'react'
import { followLenses } from '@/core/preproduction'
import { findProject, useProject } from '@/core/projects'
import { inOneStep } from '@/core/records'
import {
  getRequirementPath,
  type LeftRows,
  readRequirements,
  regenerateAllPackageGear,
  setRequirementPath,
  updateCameraPackage,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import { appContexts } from '@/shared/contexts/appContexts'
import { ownValue } from '@/shared/utils/plain'
import type { CameraPackage, Project, ProjectRequirements } from '@/types'
import { updateCameraGear } from '../updateCameraGear'

/** The record itself when the value is there already: no change, no undo step. */
const withValue = <T extends object>(record: T, path: string, value: unknown): T =>
  Object.is(getRequirementPath(record, path), value) ? record : setRequirementPath(record, path, value)

/** The requirements of a project. Each change brings the gear list in line in the same undo step. */
export function useProjectRequirements(projectId: string | undefined) {
  const { t } = useTranslation()
  const stored = useProject(projectId)?.projectRequirements
  // Read directly: the requirements work without a catalogue too.
  const deviceCatalog = useContext(appContexts.devices)?.deviceCatalog ?? null
  const requirements = useMemo(() => readRequirements(stored), [stored])

  const actions = useMemo(() => {
    const change = (path: string, update: (project: Project, left: LeftRows) => Project) => {
      if (!projectId) return
      inOneStep(
        () => {
          const before = findProject(projectId)
          updateCameraGear(projectId, update)
          const after = findProject(projectId)
          if (before && after) followLenses(before, after)
        },
        {
          description: t('gearList.undo.requirements', 'Change requirements'),
          field: `${projectId}/requirements:${path}`,
        },
      )
    }
    /** Changes anything of the project that its gear follows. Edits of the same key are one undo step. */
    const changeProject = (key: string, update: (project: Project) => Project) =>
      change(key, (project, left) => {
        const next = update(project)
        return next === project ? project : regenerateAllPackageGear(next, deviceCatalog, left)
      })
    const changeRequirements = (
      key: string,
      update: (requirements: ProjectRequirements) => ProjectRequirements,
    ) =>
      changeProject(key, (project) => {
        const before = readRequirements(project.projectRequirements)
        const after = update(before)
        // Only what changed: the other parts stay the same objects, so that their fields don't render again.
        const changed = Object.entries(after).filter(([part, value]) => ownValue(before, part) !== value)
        return changed.length
          ? {
              ...project,
              projectRequirements: { ...project.projectRequirements, ...Object.fromEntries(changed) },
            }
          : project
      })
    const changePackage = (
      packageId: string,
      key: string,
      update: (cameraPackage: CameraPackage) => CameraPackage,
    ) =>
      change(`${packageId}.${key}`, (project, left) =>
        updateCameraPackage({ project, packageId, deviceCatalog, left, update }),
      )
    return {
      changeProject,
      changeRequirements,
      /** Sets a value of the whole project, by a path such as "cameraSpecs.deliveryResolution". */
      setRequirement: (path: string, value: unknown) =>
        changeRequirements(path, (before) => withValue(before, path, value)),
      changePackage,
      /** Sets a value of one camera, by a path such as "rigging.scenarios". */
      setPackageRequirement: (packageId: string, path: string, value: unknown) =>
        changePackage(packageId, path, (cameraPackage) => withValue(cameraPackage, path, value)),
    }
  }, [projectId, deviceCatalog, t])

  return {
    requirements,
    getRequirement: (path: string) => getRequirementPath(requirements, path),
    ...actions,
  }
}

export type RequirementsApi = ReturnType<typeof useProjectRequirements>
