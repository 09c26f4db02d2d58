import { useEffect } from 'react'
import { setGuestTexts, setLocale } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'

/** What a page says in languages that the application has not, under the keys of its own texts. */
export type GuestTexts = Readonly<
  Record<string, () => Promise<{ default: Readonly<Record<string, string>> }>>
>

const none: GuestTexts = {}

/** Lets the page speak the language of its document. `others` has to stay the same object. */
export function useGuestLanguage(language: string | null | undefined, others = none): void {
  useEffect(() => {
    if (!language) return
    let isGone = false
    const load = Object.hasOwn(others, language) ? others[language] : undefined
    const speak = async () => {
      await setLocale(language === 'de' ? 'de' : 'en', { remember: false })
      const texts = load && (await load()).default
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
  }, [language, others])
}
