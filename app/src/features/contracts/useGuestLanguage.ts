/*
 * Switches the page to a contract's language for as long as the calling component shows it. German
 * and English come from the application's own locales; the languages in `others` start from
 * English and lay their loaded texts over it.
 */
import { useEffect } from 'react'
import { setGuestTexts, setLocale } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'

const others: Readonly<Record<string, () => Promise<{ default: Readonly<Record<string, string>> }>>> = {
  fr: () => import('./guestTexts/fr.json'),
  it: () => import('./guestTexts/it.json'),
}

/** Lets the page speak the language of its contract, also where the application has no other texts in it. */
export function useGuestLanguage(language: string | null): void {
  useEffect(() => {
    if (!language) return
    let isGone = false
    // `hasOwn` keeps a value such as "constructor" from finding an inherited member instead of a
    // loader.
    const load = Object.hasOwn(others, language) ? others[language] : undefined
    const speak = async () => {
      await setLocale(language === 'de' ? 'de' : 'en', { remember: false })
      const texts = load && (await load()).default
      // The texts may arrive after the language changed or the page closed, and must not be set
      // then.
      if (isGone || !texts) return
      setGuestTexts(texts)
      document.documentElement.lang = language
    }
    speak().catch((error: unknown) =>
      reportWarn({
        message: 'The texts of a language could not be loaded',
        error,
        source: 'useGuestLanguage',
      }),
    )
    return () => {
      isGone = true
      setGuestTexts(undefined)
    }
  }, [language])
}
