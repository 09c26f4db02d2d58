import { preloadScreen } from '../routes/screens'

function preload({ target }: Event) {
  const link = target instanceof Element ? target.closest('a') : null
  if (link && link.origin === location.origin && !link.target) void preloadScreen(link.pathname)
}

/**
 * Fetches a page once somebody points at a link to it. Opened without its code, it would first show a placeholder, which
 * React then keeps for 300 ms.
 */
export default function preloadLinks() {
  for (const type of ['pointerover', 'pointerdown', 'focusin'])
    document.addEventListener(type, preload, { passive: true })
}
