/*
 * Runs one reading of a script at a time and gives the component its progress and error. Files and
 * typed text both pass through read, which aborts the reading before it and hands the result to
 * onRead only if its own signal is still live. The controller in running marks the newest reading
 * and is aborted on unmount.
 */
import { useEffect, useRef, useState } from 'react'
import type { ParsedScript } from '@/data/preproduction/script'
import { useTranslation } from '@/i18n'

interface Reading {
  name: string
  /** How many pages of a PDF are read so far. */
  done?: number
  total?: number
}

/** Reads a script, from a file or typed, and says in plain words why it can't be read. */
export function useScriptReader(onRead: (name: string, script: ParsedScript) => void) {
  const { t } = useTranslation()
  const [reading, setReading] = useState<Reading | null>(null)
  const [error, setError] = useState('')
  const running = useRef<AbortController>(null)
  useEffect(() => () => running.current?.abort(), [])

  // The message of a thrown error serves as the key; an unlisted message, or something thrown that
  // is no Error, gets the general text.
  const explain = (code: string) =>
    ({
      SCRIPT_NO_SCENES: t(
        'script.errors.noScenes',
        'No scenes were found. Each has to begin with a heading such as "INT. KITCHEN - DAY".',
      ),
      SCRIPT_TOO_LARGE: t(
        'script.errors.tooLarge',
        'This file is larger than any script. Is it the right one?',
      ),
      SCRIPT_TYPE: t('script.errors.type', 'Only PDF, FDX, Fountain and plain text can be read.'),
      PDF_NO_TEXT: t(
        'script.errors.scan',
        'This PDF holds pictures of pages, no text. Ask for the file from the writing program.',
      ),
    })[code] ?? t('script.errors.unreadable', 'This file could not be read. It may be damaged.')

  async function read(name: string, work: (signal: AbortSignal) => Promise<ParsedScript>) {
    running.current?.abort()
    const controller = new AbortController()
    running.current = controller
    setError('')
    setReading({ name })
    try {
      const script = await work(controller.signal)
      // The work may still finish after an abort, and its script must not be delivered then.
      if (!controller.signal.aborted) onRead(name, script)
    } catch (failure) {
      if (!controller.signal.aborted) setError(explain(failure instanceof Error ? failure.message : ''))
    } finally {
      // A replaced reading can end late; without this check it would clear the progress of its
      // successor.
      if (running.current === controller) setReading(null)
    }
  }
  return {
    reading,
    error,
    cancel: () => {
      running.current?.abort()
      setReading(null)
    },
    readFile: (file: File) =>
      read(file.name, async (signal) => {
        // Imported inside the work, so a failure to load the module is explained like a failure to
        // read.
        const { readScriptFile } = await import('@/data/preproduction/script')
        return readScriptFile(file, {
          signal,
          onProgress: (done, total) => setReading({ name: file.name, done, total }),
        })
      }),
    readText: (text: string) =>
      read('', async (signal) => (await import('@/data/preproduction/script')).readTypedScript(text, signal)),
  }
}
