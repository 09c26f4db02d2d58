import { useMemo, useSyncExternalStore } from 'react'
import { createStore } from 'zustand/vanilla'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { setFormattingLocale } from '@/shared/utils/currency'
import { findGerman, loadGerman, stopGerman } from './germanTexts'
import { fillPlaceholders, type Variables } from './lookup'

export type { Variables } from './lookup'

export type Locale = 'en' | 'de'

/** Looks up a dotted key; `english` is the text itself, which stands only there while the application runs. */
export type Translate = (key: string, english: string, variables?: Variables) => string

/** Picks "<key>_one" or "<key>_other" by the count, which also fills "{count}", as the language writes numbers. */
export type TranslatePlural = (
  key: string,
  count: number,
  english: { one: string; other: string },
  variables?: Variables,
) => string

const settingKey = 'locale'
const store = createStore<{ locale: Locale; guestTexts?: Readonly<Record<string, string>> }>(() => ({
  locale: 'en',
}))

export function preferredLocale(): Locale {
  // Links to public pages may name it, as the server understands them too.
  const named = typeof location === 'undefined' ? null : new URLSearchParams(location.search).get('lang')
  if (named === 'en' || named === 'de') return named
  const saved = getSetting<string | null>(settingKey, null)
  if (saved === 'en' || saved === 'de') return saved
  return typeof navigator !== 'undefined' && /^de\b/i.test(navigator.language) ? 'de' : 'en'
}

/** The request that counts: an older one whose texts arrive late must not switch back. */
let latestRequest = 0

/** Switches the language once its texts are there. Answers false when they could not be loaded. */
export async function setLocale(locale: Locale, { remember = true } = {}): Promise<boolean> {
  const request = ++latestRequest
  try {
    if (locale === 'de') await loadGerman()
    else stopGerman()
    if (request !== latestRequest) return true
    setFormattingLocale(locale === 'de' ? 'de-DE' : 'en-US')
    store.setState({ locale })
    if (typeof document !== 'undefined') document.documentElement.lang = locale
    if (remember) setSetting(settingKey, locale)
    return true
  } catch (error) {
    reportWarn({ message: `The texts for "${locale}" could not be loaded`, error, source: 'i18n.setLocale' })
    return false
  }
}

/**
 * Lets a page speak to guests in a language that the application has not. What the texts lack stays in the chosen one;
 * undefined ends it.
 */
export const setGuestTexts = (guestTexts: Readonly<Record<string, string>> | undefined): void =>
  store.setState({ guestTexts })

export const getLocale = (): Locale => store.getState().locale

/** The lookup for code outside components; inside them use `useTranslation`. */
export const translate: Translate = (key, english, variables) =>
  fillPlaceholders(
    store.getState().guestTexts?.[key] ??
      (getLocale() === 'de' ? findGerman(key) : undefined) ??
      english ??
      '',
    variables,
  )

export const translatePlural: TranslatePlural = (key, count, english, variables) =>
  translate(`${key}_${count === 1 ? 'one' : 'other'}`, count === 1 ? english.one : english.other, {
    count: count > 999 ? count.toLocaleString(getLocale()) : count,
    ...variables,
  })

export function useTranslation(): { t: Translate; tPlural: TranslatePlural; locale: Locale } {
  // The build renders pages, too, each in its language.
  const { locale, guestTexts } = useSyncExternalStore(store.subscribe, store.getState, store.getState)
  // New functions for each language, so that memoised texts are made again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the functions find these texts themselves
  return useMemo(
    () => ({
      locale,
      t: (key, english, variables) => translate(key, english, variables),
      tPlural: (key, count, english, variables) => translatePlural(key, count, english, variables),
    }),
    [locale, guestTexts],
  )
}
