/*
 * Shows the label and the folder that a card needs in Offshoot, each with a button to copy it, and
 * tries to open the application with them. The state goes from "ready" to "opening" at the click,
 * then to "opened" or "missing" by the answer of `openInOffshoot`, and each of these two has its
 * own notice. The texts stay on show throughout, so the hand-over can be finished by hand.
 */
import { useState } from 'react'
import type { DataProjectDrive } from '@/data/records/dataProjects'
import type { DayCard } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button, CopyButton, Dialog, Notice } from '@/shared/components'
import { openInOffshoot } from './handOff'
import './HandOffDialog.css'

interface HandOffDialogProps {
  card: DayCard
  /** By it the application's news find the card. */
  label: string
  /**
   * The parts of the path below each drive, joined with slashes. It may be empty: then no folder
   * is shown.
   */
  folder: readonly string[]
  /**
   * Each drive becomes a destination with the same folder; without drives only the source is
   * handed over.
   */
  drives: readonly DataProjectDrive[]
  /** Leads to where the progress of the copy is set up. */
  onFollow: () => void
  onClose: () => void
}

/** What Offshoot has to know of a card, to hand over and to copy by hand. */
export function HandOffDialog({ card, label, folder, drives, onFollow, onClose }: HandOffDialogProps) {
  const { t } = useTranslation()
  const [state, setState] = useState<'ready' | 'opening' | 'opened' | 'missing'>('ready')
  const path = folder.join('/')
  const open = async () => {
    // Set before the wait, so that the button is busy until the answer is there.
    setState('opening')
    const destinations = drives.map((drive) => ({ drive: drive.label, folder: path }))
    // The answer rests on the window losing the focus. It tells that something took the address,
    // not that label and folders arrived, so the notice for "opened" still points to the texts
    // here.
    setState((await openInOffshoot({ label, destinations })) ? 'opened' : 'missing')
  }
  const facts = [
    { name: t('offshoot.source', 'Label of the source'), text: label },
    ...(path ? [{ name: t('offshoot.folder', 'Folder on each drive'), text: path }] : []),
  ]
  return (
    <Dialog
      isOpen
      onClose={onClose}
      title={t('offshoot.title', 'Copy {card} with Offshoot', { card: card.cardLabel })}
      description={t(
        'offshoot.text',
        'Choose the card there and give it this label: by it Kelvora knows which card is copied.',
      )}
      summary={
        <Button variant="quiet" onClick={onFollow}>
          {t('offshoot.follow', 'See its progress here')}
        </Button>
      }
      actions={
        <Button variant="primary" busy={state === 'opening'} onClick={() => void open()}>
          {t('offshoot.go', 'Open Offshoot')}
        </Button>
      }
    >
      <dl className="offshoot-facts">
        {facts.map(({ name, text }) => (
          <div key={name}>
            <dt className="muted">{name}</dt>
            <dd className="wrap-anywhere">{text}</dd>
            <CopyButton text={text} />
          </div>
        ))}
      </dl>
      {state === 'missing' && (
        <Notice tone="warning" title={t('offshoot.missing', 'Offshoot didn’t open')}>
          {t(
            'offshoot.missingText',
            'It may not be installed on this computer. If it is, open it yourself and copy both texts over.',
          )}
        </Notice>
      )}
      {state === 'opened' && (
        <Notice>
          {t('offshoot.opened', 'If the label or a folder is missing there, copy it over from here.')}
        </Notice>
      )}
    </Dialog>
  )
}
