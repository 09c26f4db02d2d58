import { useMemo } from 'react'
import { deviceValue, findDevice } from '@/data/devices'
import { useDeviceContext } from '@/shared/contexts/appContexts'

/** Some codecs cost the camera more power than others; these stand for one of which the catalogue knows none. */
const common = ['RAW', 'ProRes 422 HQ', 'DNxHR HQ', 'All-Intra', 'H.264', 'H.265']

export function useCodecs(camera: string | undefined) {
  const { deviceCatalog } = useDeviceContext()
  return useMemo(() => {
    const known = deviceValue(findDevice(deviceCatalog, 'cameras', camera), 'recordingCodecs')
    const codecs = Array.isArray(known) && known.length ? known.map(String) : common
    return codecs.map((codec) => ({ value: codec, label: codec }))
  }, [deviceCatalog, camera])
}
