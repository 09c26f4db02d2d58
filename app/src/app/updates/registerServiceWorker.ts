import { precacheWorker } from '@/data/offline'
import { reportWarn } from '@/shared/services/logger'
import { sendWindowEvent } from '@/shared/services/windowEvents'
import { reloadApp } from '@/shared/utils/reloadApp'

/** Keeps the application on the device, and offers each newer version once it is there. */
export async function registerServiceWorker(): Promise<ServiceWorkerRegistration | undefined> {
  const workers = navigator.serviceWorker
  if (!workers) return undefined

  const offer = (worker: ServiceWorker | null) => {
    if (!worker || !workers.controller) return // The first worker of a device replaces nothing.
    const accept = () => {
      workers.addEventListener('controllerchange', () => reloadApp(), { once: true })
      worker.postMessage('activate')
    }
    sendWindowEvent('sw:update-available', { accept })
  }

  try {
    // Undefined while offline caching is switched off.
    const registration = (await workers.register(precacheWorker)) as ServiceWorkerRegistration | undefined
    if (!registration) return undefined
    offer(registration.waiting)
    registration.addEventListener('updatefound', () => {
      const worker = registration.installing
      worker?.addEventListener('statechange', () => {
        if (worker.state === 'installed') offer(worker)
      })
    })
    return registration
  } catch (error) {
    reportWarn({
      message: 'The service worker could not be registered; the application needs a network',
      error,
      source: 'registerServiceWorker',
    })
    return undefined
  }
}
