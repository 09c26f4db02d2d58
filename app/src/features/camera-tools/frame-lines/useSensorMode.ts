import { useMemo } from 'react'
import { catalogCameras, type SensorMode } from '@/data/devices'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { FrameLineSetup } from './frameLineSetup'

/** Undefined for a camera or mode that the catalogue doesn't have, such as one from somebody else's link. */
export function useSensorMode({ cam, sm }: Pick<FrameLineSetup, 'cam' | 'sm'>): SensorMode | undefined {
  const { deviceCatalog } = useDeviceContext()
  return useMemo(
    () =>
      catalogCameras(deviceCatalog)
        .find(({ name }) => name === cam)
        ?.sensorModes.find(({ name }) => name === sm),
    [deviceCatalog, cam, sm],
  )
}
