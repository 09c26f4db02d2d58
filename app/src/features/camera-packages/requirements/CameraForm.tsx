/*
 * Lays out the requirement sections of one camera package. The project-wide api takes a package id
 * with every edit; here that id is bound once, so the sections get a set and a change that already
 * point at their package.
 */
import { useMemo } from 'react'
import type { CameraPackage } from '@/types'
import { CameraSpecsSection } from './CameraSpecsSection'
import { CameraSupportSection, TripodSection } from './CameraSupportSection'
import { MatteboxFilterSection } from './MatteboxFilterSection'
import { MonitoringSection } from './MonitoringSection'
import type { PackageSectionProps } from './packageSection'
import { RiggingSection } from './RiggingSection'
import { StorageMediaSection } from './StorageMediaSection'
import { UserButtonsSection } from './UserButtonsSection'
import type { RequirementsApi } from './useProjectRequirements'

interface CameraFormProps {
  cameraPackage: CameraPackage
  api: RequirementsApi
}

/** What one camera needs. */
export function CameraForm({ cameraPackage, api }: CameraFormProps) {
  const { id } = cameraPackage
  const { changePackage, setPackageRequirement } = api
  // Sections wrapped in memo compare props by identity, so new functions on every render would
  // make them all render again. This holds as long as the api keeps its two functions stable.
  const actions = useMemo(
    (): Pick<PackageSectionProps, 'set' | 'change'> => ({
      set: (path, value) => setPackageRequirement(id, path, value),
      change: (key, update) => changePackage(id, key, update),
    }),
    [id, changePackage, setPackageRequirement],
  )
  // The object itself is new each time, but it is spread into props, so memo compares its values.
  const section = { cameraPackage, ...actions }
  return (
    <>
      <CameraSpecsSection {...section} />
      <StorageMediaSection {...section} />
      <MatteboxFilterSection {...section} />
      <MonitoringSection {...section} />
      <RiggingSection {...section} />
      <CameraSupportSection {...section} />
      <TripodSection {...section} />
      <UserButtonsSection {...section} />
    </>
  )
}
