/*
 * Names the figure by the theme that stands in `data-theme` on the root element, and renders its
 * users again whenever that attribute changes.
 */
import { useSyncExternalStore } from 'react'
import type { Translate } from '@/i18n'

const readTheme = () => document.documentElement.dataset.theme ?? ''

function subscribe(listener: () => void): () => void {
  // Without an observer there is nothing to listen to, and the theme is just read at each render.
  if (typeof MutationObserver === 'undefined') return () => {}
  const observer = new MutationObserver(listener)
  observer.observe(document.documentElement, { attributeFilter: ['data-theme'] })
  return () => observer.disconnect()
}

const inEnglish: Translate = (_key, english) => english

/** The figure's name, which the pink look changes. */
export function useMascotName(t = inEnglish): { theme: string; isPink: boolean; name: string } {
  const theme = useSyncExternalStore(subscribe, readTheme, () => '')
  const isPink = theme === 'pink'
  const name = isPink ? t('help.mascotNamePink', 'Miss Zorbit') : t('help.mascotName', 'Mr Zorbit')
  return { theme, isPink, name }
}
