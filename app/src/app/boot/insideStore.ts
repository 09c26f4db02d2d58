import { createStore } from 'zustand/vanilla'
import { isCustomerRoute } from '@/shared/utils/isPublicRoute'

/**
 * Whether somebody is in the application itself, and not behind a link that was sent to a customer: these pages load
 * nothing of what runs beside all others.
 */
export const insideStore = createStore<boolean>(() => !isCustomerRoute(window.location.pathname))
