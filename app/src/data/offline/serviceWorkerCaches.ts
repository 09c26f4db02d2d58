import { isNativePlatform } from '@/shared/services/native'

/** Removes every service worker and cached page file of this origin; the user's data is none of them. */
export async function clearServiceWorkersAndCaches(): Promise<void> {
  if (typeof window === 'undefined' || isNativePlatform()) return
  // Each step counts on its own: what cannot be removed must not keep the rest.
  const workers = async () => {
    const registrations = (await navigator.serviceWorker?.getRegistrations()) ?? []
    await Promise.allSettled(registrations.map((registration) => registration.unregister()))
  }
  const pageFiles = async () => {
    if (!('caches' in window)) return
    await Promise.allSettled((await caches.keys()).map((name) => caches.delete(name)))
  }
  await Promise.allSettled([workers(), pageFiles()])
}
