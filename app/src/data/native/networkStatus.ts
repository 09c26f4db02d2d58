import { isNativePlatform, loadPlugin } from '@/shared/services/native'

export interface NetworkStatus {
  connected: boolean
  /** The kind of connection; in a browser "unknown" or, offline, "none". */
  connectionType: string
}

interface NetworkPlugin {
  getStatus: () => Promise<NetworkStatus>
  addListener: (
    event: 'networkStatusChange',
    listener: (status: NetworkStatus) => void,
  ) => Promise<{ remove: () => Promise<void> | void }>
}

const online: NetworkStatus = { connected: true, connectionType: 'unknown' }
const offline: NetworkStatus = { connected: false, connectionType: 'none' }

async function loadNetworkPlugin(): Promise<NetworkPlugin> {
  const plugin = await loadPlugin<NetworkPlugin>('Network')
  if (!plugin) throw new Error('The phone shell has no network plugin')
  return plugin
}

export async function getNetworkStatus(): Promise<NetworkStatus> {
  if (isNativePlatform()) return (await loadNetworkPlugin()).getStatus()
  return navigator.onLine === false ? offline : online
}

/** Calls back on every change; answers how to stop. */
export async function onNetworkStatusChange(callback: (status: NetworkStatus) => void): Promise<() => void> {
  if (isNativePlatform()) {
    const handle = await (await loadNetworkPlugin()).addListener('networkStatusChange', callback)
    return () => void handle.remove()
  }
  const handleOnline = () => callback(online)
  const handleOffline = () => callback(offline)
  window.addEventListener('online', handleOnline)
  window.addEventListener('offline', handleOffline)
  return () => {
    window.removeEventListener('online', handleOnline)
    window.removeEventListener('offline', handleOffline)
  }
}
