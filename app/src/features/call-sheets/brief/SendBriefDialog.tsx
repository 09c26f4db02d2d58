/*
 * Lets somebody adjust the message of a brief and pass it on by copying, by email or through the
 * share function of the device. The message is written once on opening and then belongs to the
 * person typing. Meanwhile the PDF is made in the background, and the share button stays busy
 * until it is ready or has failed. The choice of recipients affects only the email link, as
 * sharing leaves that to the device.
 */
import { Mail, Share2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { briefMessage } from '@/data/day-briefs'
import { makeDocument, type PdfDocuments } from '@/data/pdf'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, CopyButton, Dialog, TextArea } from '@/shared/components'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'
import { reachableCrew } from '../mail/reachableCrew'
import { useLiveSheetData } from '../useLiveSheetData'
import './SendBriefDialog.css'

interface SendBriefDialogProps {
  project: Project
  paper: PdfDocuments['dayBrief']
  dayText: string
  fileName: string
  onClose: () => void
}

/** Hands the brief to the crew through what this device has for that, which also waits for a network. */
export function SendBriefDialog({ project, paper, dayText, fileName, onClose }: SendBriefDialogProps) {
  const { t, locale } = useTranslation()
  const { brief, warnings } = paper
  const people = reachableCrew(useLiveSheetData(project).crew)
  // Everybody is ticked at the start. The set is filled only once, so somebody who joins the crew
  // while the dialog is open appears unticked.
  const [chosen, setChosen] = useState(() => new Set(people.map(({ id }) => id)))
  // The initializer runs only on mounting, so a later drawing with new warnings does not overwrite
  // what has been typed.
  const [message, setMessage] = useState(() =>
    briefMessage({ brief, dayText, project: project.name, warnings }, t),
  )
  const pdf = usePdf(paper, locale, fileName)
  // Without a PDF, whether pending or failed, there is no files key at all, and this is the same
  // as sharing the text alone.
  const withFile = { text: message, ...(pdf && { files: [pdf] }) }
  const canShare = Boolean(navigator.canShare?.({ text: message }))
  const subject = `${brief.title || project.name}, ${dayText}`
  // Goes through the people rather than the ticked ids, so the id of somebody who has left the
  // list adds no address.
  const addresses = people.flatMap(({ id, email }) => (chosen.has(id) && email ? [email] : []))
  // Each address is encoded by itself, which keeps the commas between them as separators. Line
  // breaks in a mailto body have to be CRLF: "a\nb" becomes "a%0D%0Ab".
  const mail = `mailto:${addresses.map(encodeURIComponent).join(',')}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(message.replace(/\n/g, '\r\n'))}`

  const share = async () => {
    try {
      // A device may share text but refuse files, so the combination is asked about separately and
      // the text goes alone if need be.
      await navigator.share(navigator.canShare(withFile) ? withFile : { text: message })
      onClose()
    } catch (error) {
      // The browser reports a closed share sheet as AbortError. That is a choice and no failure,
      // so the dialog stays open without a message.
      if ((error as Error).name === 'AbortError') return
      showToast({
        type: 'error',
        message: t('callSheets.brief.sending.failed', 'This device did not share it. Copy the text instead.'),
      })
    }
  }
  // Only closing the dialog itself goes through this question. The email link and a successful
  // share call onClose directly, as the message is on its way by then.
  const { leave, question } = useAskBeforeLeaving({ isChanged: useIsChanged(message), onClose })
  return (
    <Dialog
      isOpen
      isDraft
      title={t('callSheets.brief.sending.title', 'Send day brief')}
      onClose={() => leave()}
      actions={
        <>
          <CopyButton text={message} />
          <a className={canShare ? 'ui-button' : 'ui-button primary'} href={mail} onClick={onClose}>
            <Mail />
            {t('callSheets.brief.sending.mail', 'Write email')}
          </a>
          {canShare && (
            <Button variant="primary" icon={Share2} busy={pdf === undefined} onClick={() => void share()}>
              {t('callSheets.brief.sending.share', 'Share with PDF')}
            </Button>
          )}
        </>
      }
    >
      {people.length > 0 && (
        <fieldset className="brief-recipients">
          <legend>{t('callSheets.brief.sending.to', 'Email to')}</legend>
          {people.map(({ id, name, role }) => (
            <Checkbox
              key={id}
              checked={chosen.has(id)}
              onChange={(isChosen) =>
                setChosen((before) => {
                  // A copy, because React skips the drawing when the state is still the same Set,
                  // and the tick would not move.
                  const next = new Set(before)
                  if (isChosen) next.add(id)
                  else next.delete(id)
                  return next
                })
              }
            >
              {name}
              {role && <span className="muted"> {role}</span>}
            </Checkbox>
          ))}
        </fieldset>
      )}
      <TextArea
        label={t('callSheets.brief.sending.message', 'Message')}
        rows={12}
        value={message}
        onChange={setMessage}
      />
      {question}
    </Dialog>
  )
}

/** Made beforehand: a browser shares only right after a press. Undefined while it is made, null if that failed. */
function usePdf(paper: PdfDocuments['dayBrief'], locale: string, fileName: string): File | null | undefined {
  const [pdf, setPdf] = useState<File | null>()
  // biome-ignore lint/correctness/useExhaustiveDependencies(paper): new with every drawing; the dialog sends what it opened with
  useEffect(() => {
    // Without canShare there is no share button either, so making the PDF would be wasted work.
    if (!navigator.canShare) return
    let isGone = false
    // The catch stands before the last step, so a failure arrives there as null. If it stayed
    // undefined, the share button would be busy for good.
    void makeDocument('dayBrief', locale, paper)
      .then((blob) => new File([blob], `${fileName}.pdf`, { type: 'application/pdf' }))
      .catch(() => null) // Without the file the text goes alone.
      .then((file) => {
        // A PDF begun for an earlier language or file name may finish late and must not replace
        // the newer one.
        if (!isGone) setPdf(file)
      })
    return () => {
      isGone = true
    }
  }, [locale, fileName])
  return pdf
}
