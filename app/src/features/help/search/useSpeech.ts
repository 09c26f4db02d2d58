/*
 * Turns speech into text with the browser's own recogniser and tells a component whether it is
 * listening. A session lives in a ref from start() to onend, and that ref keeps a second one from
 * starting meanwhile. Stopping and unmounting both abort it.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Locale } from '@/i18n'

interface Recognition {
  lang: string
  interimResults: boolean
  onresult: (event: { results: ArrayLike<ArrayLike<{ transcript: string }>> }) => void
  onerror: (event: { error: string }) => void
  onend: () => void
  start(): void
  abort(): void
}
type Recognizer = new () => Recognition

const findRecognizer = (): Recognizer | undefined => {
  const browser = globalThis as { SpeechRecognition?: Recognizer; webkitSpeechRecognition?: Recognizer }
  return browser.SpeechRecognition ?? browser.webkitSpeechRecognition
}

/**
 * Asks the browser anew at each call, so a caller can leave out the microphone where start() would
 * do nothing.
 */
export const canHear = (): boolean => findRecognizer() !== undefined

const languages: Record<Locale, string> = { en: 'en-US', de: 'de-DE' }

export interface SpeechListener {
  onText: (text: string) => void
  /** "no-speech", "not-allowed", "network" and the like. */
  onFailure: (reason: string) => void
}

/** What somebody says, word by word, as the browser understands it. */
export function useSpeech(locale: Locale, { onText, onFailure }: SpeechListener) {
  const [isListening, setIsListening] = useState(false)
  const running = useRef<Recognition | null>(null)
  const hear = useEffectEvent(onText)
  const fail = useEffectEvent(onFailure)
  useEffect(() => () => running.current?.abort(), [])

  function start() {
    const Recognizer = findRecognizer()
    // The ref is cleared in onend and not in stop, so a start right after a stop is ignored until
    // the browser has ended the old session.
    if (!Recognizer || running.current) return
    const recognition = new Recognizer()
    recognition.lang = languages[locale]
    recognition.interimResults = true
    // Joins all results of the session, so onText gets the whole text so far and should replace
    // the earlier one, not be added to it.
    recognition.onresult = ({ results }) =>
      hear(
        Array.from(results, (result) => result[0]?.transcript ?? '')
          .join('')
          .trim(),
      )
    recognition.onerror = ({ error }) => {
      // Our own abort() arrives here as "aborted", which is no failure to tell anybody about.
      if (error !== 'aborted') fail(error)
    }
    recognition.onend = () => {
      running.current = null
      setIsListening(false)
    }
    running.current = recognition
    setIsListening(true)
    recognition.start()
  }
  return { isListening, start, stop: () => running.current?.abort() }
}
