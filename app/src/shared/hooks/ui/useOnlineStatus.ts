/*
 * Starts from the browser's own flag, then follows the network service, which is asked once for
 * its status and subscribed to for changes.
 */
import { useEffect, useState } from 'react'
import { getNetworkStatus, type NetworkStatus, onNetworkStatusChange } from '@/data/native'

/** Whether the device has a network. */
export function useOnlineStatus(): boolean {
  const [isOnline, setIsOnline] = useState(
    () => typeof navigator === 'undefined' || navigator.onLine !== false,
  )
  useEffect(() => {
    let isGone = false
    let stop = () => {}
    const follow = ({ connected }: NetworkStatus) => {
      if (!isGone) setIsOnline(connected)
    }
    // Where nobody answers, the last known value stays.
    getNetworkStatus().then(follow, () => {})
    onNetworkStatusChange(follow).then(
      (unsubscribe) => {
        // The subscription may arrive after unmounting, when `stop` has already run as an empty
        // function.
        if (isGone) unsubscribe()
        else stop = unsubscribe
      },
      () => {},
    )
    return () => {
      isGone = true
      stop()
    }
  }, [])
  return isOnline
}
