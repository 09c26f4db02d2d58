import { useMemo } from 'react'
import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { setFormattingLocale } from '@/shared/utils/currency'
import { buildDictionary, type Dictionary, fillPlaceholders, findText, type Variables } from './lookup'

export type { Variables } from './lookup'

export type Locale = 'en' | 'de'

/** Looks up a dotted key; `fallback` is the English text of the call site. */
export type Translate = (key: string, fallback?: string, variables?: Variables) => string

/** Picks "<key>_one" or "<key>_other" by the count, which also fills "{count}", as the language writes numbers. */
export type TranslatePlural = (
  key: string,
  count: number,
  fallback?: { one: string; other: string },
  variables?: Variables,
) => string

const settingKey = 'locale'
const english = buildDictionary(
  import.meta.glob<Dictionary>('./en/*.json', { eager: true, import: 'default' }),
)

const store = createStore<{ locale: Locale; dictionary: Dictionary }>(() => ({
  locale: 'en',
  dictionary: english,
}))

export function preferredLocale(): Locale {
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
    const dictionary = locale === 'de' ? (await import('./german')).default : english
    if (request !== latestRequest) return true
    setFormattingLocale(locale === 'de' ? 'de-DE' : 'en-US')
    store.setState({ locale, dictionary })
    if (typeof document !== 'undefined') document.documentElement.lang = locale
    if (remember) setSetting(settingKey, locale)
    return true
  } catch (error) {
    reportWarn({ message: `The texts for "${locale}" could not be loaded`, error, source: 'i18n.setLocale' })
    return false
  }
}

export const getLocale = (): Locale => store.getState().locale

/**
 * The lookup for code outside components; inside them use `useTranslation`. A text that the language lacks
 * is the caller's English one.
 */
export const translate: Translate = (key, fallback, variables) =>
  fillPlaceholders(
    findText(store.getState().dictionary, key) ?? fallback ?? findText(english, key) ?? '',
    variables,
  )

export const translatePlural: TranslatePlural = (key, count, fallback, variables) =>
  translate(`${key}_${count === 1 ? 'one' : 'other'}`, count === 1 ? fallback?.one : fallback?.other, {
    count: count > 999 ? count.toLocaleString(getLocale()) : count,
    ...variables,
  })

export function useTranslation(): { t: Translate; tPlural: TranslatePlural; locale: Locale } {
  const locale = useStore(store, (value) => value.locale)
  // New functions for each language, so that memoised texts are made again.
  return useMemo(
    () => ({
      locale,
      t: (key, fallback, variables) => translate(key, fallback, variables),
      tPlural: (key, count, fallback, variables) => translatePlural(key, count, fallback, variables),
    }),
    [locale],
  )
}
