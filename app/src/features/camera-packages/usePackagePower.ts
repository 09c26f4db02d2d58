import { useMemo } from 'react'
import { type PowerSummary, summarizePower } from '@/data/devices'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CameraPackage } from '@/types'

/** What a package draws and how long its battery lasts. */
export function usePackagePower(cameraPackage: Partial<CameraPackage>): PowerSummary {
  const { deviceCatalog } = useDeviceContext()
  return useMemo(() => summarizePower(cameraPackage, deviceCatalog), [cameraPackage, deviceCatalog])
}
