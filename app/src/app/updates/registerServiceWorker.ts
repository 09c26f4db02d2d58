import { precacheWorker } from '@/data/offline'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { reloadApp } from '@/shared/utils/reloadApp'
import { fetchAppAnew } from './staleBundleGuard'

const longestHandover = 3000

/** Keeps the application on the device, and offers each newer version once it is there. */
export async function registerServiceWorker(): Promise<ServiceWorkerRegistration | undefined> {
  const workers = navigator.serviceWorker
  if (!workers) return undefined

  const offer = (registration: ServiceWorkerRegistration) => {
    // The first worker of a device replaces nothing. On a busy page Safari names it as controller before it is active.
    if (!workers.controller || !registration.active) return
    const accept = () => {
      // By now another tab may have switched over, or a still newer version may wait.
      if (!registration.waiting) return reloadApp()
      // Chrome may leave a busy worker in charge for most of a minute, in which the button would seem dead.
      const timer = setTimeout(() => void fetchAppAnew(), longestHandover)
      const reload = () => {
        clearTimeout(timer)
        reloadApp()
      }
      workers.addEventListener('controllerchange', reload, { once: true })
      registration.waiting.postMessage('activate')
    }
    eventBus.publish('sw:update-available', { accept })
  }

  try {
    // Undefined while offline caching is switched off.
    const registration = (await workers.register(precacheWorker)) as ServiceWorkerRegistration | undefined
    if (!registration) return undefined
    if (registration.waiting) offer(registration)
    registration.addEventListener('updatefound', () => {
      const worker = registration.installing
      worker?.addEventListener('statechange', () => {
        if (worker.state === 'installed') offer(registration)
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
