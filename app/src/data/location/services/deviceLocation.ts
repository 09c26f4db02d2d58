/*
 * Reads the position once, through the Geolocation plugin in a native shell and through the
 * browser's own API elsewhere, and gives both back in one shape. Failures come as rejections.
 */
import { isNativePlatform, loadPlugin } from '@/shared/services/native'

export interface DeviceLocation {
  latitude: number
  longitude: number
  /** The accuracy in metres. */
  accuracy: number
}

interface GeolocationPlugin {
  checkPermissions: () => Promise<{ location: string }>
  requestPermissions: () => Promise<{ location: string }>
  getCurrentPosition: (options: PositionOptions) => Promise<{ coords: DeviceLocation }>
}

/**
 * Leaves behind what else the platform puts into its coords, such as altitude or speed.
 */
const only = ({ latitude, longitude, accuracy }: DeviceLocation): DeviceLocation => ({
  latitude,
  longitude,
  accuracy,
})

/** Where this device is. The person may be asked for it, so call this only when they want to know. */
export async function getDeviceLocation({
  enableHighAccuracy = false,
  timeout = 10_000,
}: Pick<PositionOptions, 'enableHighAccuracy' | 'timeout'> = {}): Promise<DeviceLocation> {
  const options = { enableHighAccuracy, timeout }
  if (isNativePlatform()) {
    const plugin = await loadPlugin<GeolocationPlugin>('Geolocation')
    if (!plugin) throw new Error('Geolocation not supported')
    const isGranted = ({ location }: { location: string }) => location === 'granted'
    // The second call runs only if the first says something other than "granted", so a permission
    // already given is not requested again.
    if (!isGranted(await plugin.checkPermissions()) && !isGranted(await plugin.requestPermissions()))
      throw new Error('Location permission denied')
    return only((await plugin.getCurrentPosition(options)).coords)
  }
  if (!navigator.geolocation) throw new Error('Geolocation not supported')
  // A refusal or timeout here rejects with the browser's GeolocationPositionError, which is no
  // Error.
  return new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(({ coords }) => resolve(only(coords)), reject, options),
  )
}
