import { useMemo } from 'react'
import { updateProject } from '@/core/projects'
import {
  type AssignableCamera,
  addCameraPackage,
  duplicateCameraPackage,
  findRelettered,
  type MovePackageInput,
  movePackageBetweenViews,
  removeCameraPackage,
  reorderCameraPackages,
  updateCameraPackage,
} from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CameraPackage, Project } from '@/types'
import { chooseCamera } from './chosenCamera'
import { updateCameraGear } from './updateCameraGear'

export type PackageActions = ReturnType<typeof usePackageActions>

/** Papers show the connection diagram once there is a camera to connect. */
const withDiagram = (before: CameraPackage, after: CameraPackage): CameraPackage =>
  after === before || Boolean(after.camera) === Boolean(after.diagramAvailable)
    ? after
    : { ...after, diagramAvailable: Boolean(after.camera) }

/** Changes of a project's cameras. Each one brings the gear list in line in the same undo step. */
export function usePackageActions(projectId: string) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  return useMemo(() => {
    const write = (actionDescription: string, update: (project: Project) => Project, historyKey?: string) =>
      updateProject(projectId, update, { actionDescription, historyKey })
    const changeText = t('cameraPackage.undo.change', 'Change camera package')
    const choose = (packageId: string | undefined) => packageId && chooseCamera(projectId, packageId)
    return {
      /** Edits with the same key are one undo step. */
      change: (packageId: string, key: string, update: (before: CameraPackage) => CameraPackage) => {
        updateCameraGear(
          projectId,
          (project, left) =>
            updateCameraPackage({
              project,
              packageId,
              deviceCatalog,
              left,
              update: (before) => withDiagram(before, update(before)),
            }),
          { actionDescription: changeText, historyKey: `package:${packageId}:${key}` },
        )
      },
      /** Changes what belongs to the project too, such as the rows of a special setup. */
      changeProject: (update: (project: Project) => Project, historyKey?: string) => {
        write(changeText, update, historyKey)
      },
      /** Answers the id of the new package. */
      add: (isTemporary: boolean) => {
        let added: string | undefined
        write(t('cameraPackage.undo.add', 'Add camera package'), (project) => {
          const next = addCameraPackage(project, { isTemporary })
          added = next.cameraPackage.id
          return next.project
        })
        choose(added)
        return added
      },
      duplicate: (packageId: string) => {
        let added: string | undefined
        write(t('cameraPackage.undo.duplicate', 'Duplicate camera package'), (project) => {
          const next = duplicateCameraPackage({ project, packageId, deviceCatalog })
          added = next.cameraPackage?.id
          return next.project
        })
        choose(added)
      },
      /** Answers the last camera where it takes the free letter: its tape and its cards say another one. */
      remove: (packageId: string) => {
        let relettered: AssignableCamera | undefined
        write(t('cameraPackage.undo.remove', 'Remove camera package'), (project) => {
          const next = removeCameraPackage({ project, packageId, deviceCatalog })
          relettered = findRelettered(project, next)
          return next
        })
        return relettered
      },
      move: (packageId: string, direction: string, dates?: MovePackageInput['dates']) => {
        write(t('cameraPackage.undo.move', 'Move camera package'), (project) =>
          movePackageBetweenViews({ project, packageId, direction, dates, deviceCatalog }),
        )
        choose(packageId)
      },
      reorder: (isTemporary: boolean, from: number, to: number) => {
        write(t('cameraPackage.undo.reorder', 'Reorder camera packages'), (project) =>
          reorderCameraPackages(project, isTemporary, from, to),
        )
      },
    }
  }, [projectId, deviceCatalog, t])
}
