/*
 * Lets a director fill in a sheet with name, episode, date and an ordered list of prompts, then
 * save it as files or send it. The stored sheet is the single source: it is normalized at each
 * render, the fields show it, and each change goes through edit, which writes a whole new sheet
 * back. Saving and sending both build the files from that sheet first and stop with a notice if
 * there are none. Sending also needs a captcha token before anything goes out, and its outcome
 * ends in the status line.
 */
import { FileDown, Plus, Send } from 'lucide-react'
import { useState } from 'react'
import { getCaptchaToken } from '@/data/auth/captcha'
import type { Locale } from '@/i18n'
import { Button, SeoHead, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { LanguageChoice } from '@/shared/components/LanguageChoice'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { generateId } from '@/shared/utils/generateId'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { dictionaries } from './dictionary'
import { IntroCard } from './IntroCard'
import { PromptEditor } from './PromptEditor'
import { sendPromptFiles, sharePromptFiles } from './promptDelivery'
import { buildPromptFiles, normalizePromptSheet, type PromptSheet } from './promptSheet'
import { type StatusKind, StatusLine } from './StatusLine'
import './LumbrisaRoute.css'

/** The page of one client production: its director prepares the prompts of a shooting day. */
export default function LumbrisaRoute() {
  // Typed as unknown because what was stored earlier may have another shape, or be null at first;
  // read it through the normalized sheet below, not directly.
  const [stored, setStored] = usePersistedState<unknown>('lumbrisa.sheet', null)
  // Kept under its own key, so a change of language leaves the sheet as it is.
  const [language, setLanguage] = usePersistedState<Locale>('lumbrisa.language', 'de')
  const [status, setStatus] = useState<{ kind: StatusKind; detail?: string } | null>(null)
  const [isSending, setIsSending] = useState(false)
  // A stored language that has no dictionary falls back to German instead of leaving the page
  // without texts.
  const texts = dictionaries[language] ?? dictionaries.de
  const sheet = normalizePromptSheet(stored)
  const { directorName, episode, shootDate, prompts } = sheet
  // Clears the notice, which spoke of the sheet before this change. The fields are merged into the
  // sheet of the current render, so fields that change together belong in one call: a second call
  // in the same render would start from the same old sheet and drop the first change.
  const edit = (fields: Partial<PromptSheet>) => {
    setStatus(null)
    setStored({ ...sheet, ...fields })
  }
  // Replaces the last notice in either case, so an old "sent" doesn't linger over a new try.
  // Callers must check the length themselves, as an empty list is returned as well.
  const filesOrNotice = () => {
    const files = buildPromptFiles(sheet)
    setStatus(files.length ? null : { kind: 'noPrompts' })
    return files
  }
  // Nothing is awaited before the files are handed over, since browsers open the share sheet only
  // shortly after a click. Whether they were shared, cancelled or downloaded leaves no notice.
  const save = async () => {
    const files = filesOrNotice()
    // Empty parts drop out with their underscore: episode "12" without a date gives "Lumbrisa_12".
    // The name matters only when an archive is written.
    const name = toSafeFileName(['Lumbrisa', episode, shootDate].filter(Boolean).join('_'))
    if (files.length) await sharePromptFiles(files, `${name}.zip`)
  }
  const send = async () => {
    const files = filesOrNotice()
    if (!files.length) return
    // Set after the check for files, so each path that turns the busy state on also passes the
    // finally block that turns it off.
    setIsSending(true)
    try {
      // A failed or dismissed captcha becomes null and gets its own notice, apart from errors of
      // the sending itself. The return inside the try still runs the finally block.
      const turnstileToken = await getCaptchaToken().catch(() => null)
      if (turnstileToken === null) return setStatus({ kind: 'captcha' })
      await sendPromptFiles({ directorName, episode, shootDate, turnstileToken, files })
      setStatus({ kind: 'sent' })
    } catch (error) {
      // The message becomes the detail behind the translated sentence.
      setStatus({ kind: 'error', detail: (error as Error).message })
    } finally {
      setIsSending(false)
    }
  }
  // A move takes the prompt out first and then puts it in at its old index plus the steps: with A,
  // B, C, moving B by 1 leaves A, C and inserts at 2, giving A, C, B. On the first prompt, -1
  // would count from the end of the list, which is why the editor disables that button. with and
  // toSpliced return new arrays, so the current sheet stays untouched. The id is the key, so an
  // editor keeps its focus and state when its prompt moves; the index steps in for an empty id.
  return (
    <div className="lumbrisa" lang={language}>
      <SeoHead title="Lumbrisa" noindex />
      <LanguageChoice label={texts.language} value={language} onChange={setLanguage} />
      <IntroCard texts={texts} />
      <div className="lumbrisa-facts">
        <TextField
          label={texts.director}
          value={directorName}
          onChange={(next) => edit({ directorName: next })}
          autoComplete="name"
        />
        <TextField label={texts.episode} value={episode} onChange={(next) => edit({ episode: next })} />
        <DayField label={texts.shootDate} value={shootDate} onChange={(next) => edit({ shootDate: next })} />
      </div>
      <h2>{texts.prompts}</h2>
      <ol className="lumbrisa-prompts">
        {prompts.map((prompt, index) => (
          <PromptEditor
            key={prompt.id || index}
            prompt={prompt}
            number={index + 1}
            isLast={index === prompts.length - 1}
            texts={texts}
            onChange={(fields) => edit({ prompts: prompts.with(index, { ...prompt, ...fields }) })}
            onMove={(steps) =>
              edit({ prompts: prompts.toSpliced(index, 1).toSpliced(index + steps, 0, prompt) })
            }
            onRemove={() => edit({ prompts: prompts.toSpliced(index, 1) })}
          />
        ))}
      </ol>
      <Button
        icon={Plus}
        onClick={() =>
          edit({ prompts: [...prompts, { id: generateId(), type: 'moderation', title: '', content: '' }] })
        }
      >
        {texts.add}
      </Button>
      <StatusLine kind={status?.kind ?? null} texts={texts} detail={status?.detail} />
      <footer>
        <Button icon={FileDown} onClick={() => void save()}>
          {texts.save}
        </Button>
        <Button variant="primary" icon={Send} busy={isSending} onClick={() => void send()}>
          {isSending ? texts.sending : texts.send}
        </Button>
      </footer>
    </div>
  )
}
