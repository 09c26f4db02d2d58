import type { MouseEvent } from 'react'
import { safeDecodeURIComponent } from './uri'

const gap = 12

function jumpTo(target: HTMLElement): void {
  const header = Math.round(document.querySelector('header')?.getBoundingClientRect().height ?? 0)
  const top = Math.max(0, target.getBoundingClientRect().top + window.scrollY - header - gap)
  const scroller = (document.scrollingElement ?? document.documentElement) as HTMLElement
  const before = scroller.style.scrollBehavior
  scroller.style.scrollBehavior = 'auto'
  window.scrollTo(0, top)
  scroller.style.scrollBehavior = before
}

/** Shows an element below the page's header at once, also while what stands above it is still growing, or was folded. */
export function showBelowHeader(target: HTMLElement): void {
  const fold = target.closest('details')
  if (fold) fold.open = true
  jumpTo(target)
  requestAnimationFrame(() => jumpTo(target))
  setTimeout(() => jumpTo(target), 250)
}

/** Follows a link within the page: the focus goes along, and the back button still leaves the page. */
export function scrollToAnchor(event: MouseEvent<HTMLAnchorElement>): void {
  const { hash, pathname, search } = event.currentTarget
  const target = hash.length > 1 && document.getElementById(safeDecodeURIComponent(hash.slice(1)))
  if (!target) return
  event.preventDefault()
  showBelowHeader(target)
  if (!target.hasAttribute('tabindex')) target.tabIndex = -1
  target.style.outline = 'none'
  target.style.boxShadow = 'none'
  target.focus({ preventScroll: true })
  history.replaceState(history.state, '', pathname + search + hash)
}
