import { useState } from 'react'
import { Link } from 'react-router'
import { erasePerson, findTraces, type Traces } from '@/core/erasure'
import { useQuery } from '@/core/query'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, ErrorState, Notice, Skeleton, TextField } from '@/shared/components'
import { useArrivalReason } from '@/shared/hooks/storage/useArrivalReason'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { isSameName } from '@/shared/utils/shape'
import { countPapers, groupPapers, type PaperGroup } from './groupPapers'
import './ErasePersonDialog.css'

interface ErasePersonDialogProps {
  contact: Contact
  onErased: () => void
  onClose: () => void
}

/** Erases somebody who asks to be forgotten: shows where they stand, what goes, and what the law keeps. */
export function ErasePersonDialog({ contact, onErased, onClose }: ErasePersonDialogProps) {
  const { t } = useTranslation()
  const { name } = contact
  const { data: traces, error } = useQuery({
    queryKey: ['traces', contact.id],
    queryFn: () => findTraces(contact),
    staleTime: 0,
  })
  const [typed, setTyped] = useState('')
  const [forgetsOld, setForgetsOld] = useState(true)
  const [isErasing, setIsErasing] = useState(false)
  const arrivalReason = useArrivalReason()
  const isOpen = traces?.papers.some(({ state }) => state === 'open')
  const isConfirmed = !!traces && !isOpen && !arrivalReason && isSameName(typed, name)

  const erase = async () => {
    if (!isConfirmed || isErasing) return
    setIsErasing(true)
    try {
      if (!(await erasePerson(contact, { forgetsOld }))) {
        showToast({
          type: 'warning',
          message: t('contacts.erase.openMeanwhile', 'A quote waits for their answer. Settle it first.'),
        })
        return onClose()
      }
      showToast({ type: 'success', message: t('contacts.erase.done', '{name} was erased', { name }) })
      onErased()
      onClose()
    } catch (failure) {
      reportError({ message: 'A person could not be erased', error: failure, source: 'ErasePersonDialog' })
      showToast({
        type: 'error',
        message: t('contacts.erase.failed', 'Not everything of {name} was erased. Try again.', { name }),
      })
      setIsErasing(false)
    }
  }

  return (
    <Dialog
      isOpen
      role="alertdialog"
      width={560}
      onClose={() => !isErasing && onClose()}
      onSubmit={() => void erase()}
      title={t('contacts.erase.title', 'Erase {name}', { name })}
      description={t(
        'contacts.erase.explain',
        'For people who ask to be forgotten. It holds for all devices, and can’t be undone.',
      )}
      actions={
        <>
          <Button onClick={onClose} disabled={isErasing}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button
            type="submit"
            variant="danger"
            busy={isErasing}
            disabled={!isConfirmed}
            disabledReason={arrivalReason}
          >
            {t('contacts.erase.confirm', 'Erase')}
          </Button>
        </>
      }
    >
      {error ? (
        <ErrorState title={t('contacts.erase.unread', 'Your papers could not be read. Try again.')} />
      ) : traces ? (
        <>
          <WhatGoes traces={traces} />
          <WhatStays traces={traces} forgetsOld={forgetsOld} onForgetOld={setForgetsOld} />
          {!isOpen && (
            <TextField
              label={t('contacts.erase.type', 'Type “{name}” to erase this person', { name })}
              value={typed}
              onChange={setTyped}
              disabled={isErasing}
              autoComplete="off"
              spellCheck={false}
            />
          )}
        </>
      ) : (
        <Skeleton lines={5} />
      )}
    </Dialog>
  )
}

function WhatGoes({ traces: { projects, sheetCount, papers } }: { traces: Traces }) {
  const { t, tPlural } = useTranslation()
  const draftCount = papers.filter(({ state }) => state === 'draft').length
  const names = projects.map((project) => project.name || t('project.untitled', 'Untitled project'))
  return (
    <section className="erase-part">
      <h3>{t('contacts.erase.goes', 'Goes now')}</h3>
      <ul>
        <li>{t('contacts.erase.contact', 'The contact, with picture and notes')}</li>
        {names.length > 0 && (
          <li>{t('contacts.erase.projects', 'Their place in {projects}', { projects: names.join(', ') })}</li>
        )}
        {sheetCount > 0 && (
          <li>
            {tPlural('contacts.erase.sheets', sheetCount, {
              one: 'Their line in a call sheet. Its public link ends.',
              other: 'Their line in {count} call sheets. Public links of these end.',
            })}
          </li>
        )}
        {draftCount > 0 && (
          <li>{tPlural('contacts.erase.drafts', draftCount, { one: 'A draft', other: '{count} drafts' })}</li>
        )}
      </ul>
    </section>
  )
}

interface WhatStaysProps {
  traces: Traces
  forgetsOld: boolean
  onForgetOld: (forgetsOld: boolean) => void
}

function WhatStays({ traces, forgetsOld, onForgetOld }: WhatStaysProps) {
  const { t, tPlural } = useTranslation()
  const { papers, bankLineCount, foreignProjects, person } = traces
  const open = papers.filter(({ state }) => state === 'open')
  const kept = groupPapers(papers.filter(({ state }) => state === 'kept'))
  const old = groupPapers(papers.filter(({ state }) => state === 'free'))
  return (
    <>
      {kept.length > 0 && (
        <section className="erase-part">
          <h3>{t('contacts.erase.stays', 'Stays, because the law asks for it')}</h3>
          <PaperList groups={kept} />
          {bankLineCount > 0 && (
            <p className="secondary">
              {tPlural('contacts.erase.bankLines', bankLineCount, {
                one: 'The payment for them stays as long.',
                other: 'The {count} payments for them stay as long.',
              })}
            </p>
          )}
        </section>
      )}
      {old.length > 0 && (
        <section className="erase-part">
          <h3>{t('contacts.erase.old', 'Old enough to forget the name')}</h3>
          <PaperList groups={old} />
          <Checkbox checked={forgetsOld} onChange={onForgetOld}>
            {t(
              'contacts.erase.forgetOld',
              'Replace name and address there. Sums, numbers and tax stay, contracts go as a whole.',
            )}
          </Checkbox>
        </section>
      )}
      {open.length > 0 && (
        <Notice
          tone="warning"
          title={t('contacts.erase.open', 'A quote waits for their answer. Settle it first.')}
        >
          {open.map(({ id, number }) => (
            <Link key={id} to={`/accounting/quotes/${encodeURIComponent(id)}`} className="link erase-quote">
              {number || t('contacts.erase.noNumber', 'Quote without a number')}
            </Link>
          ))}
        </Notice>
      )}
      <p className="secondary erase-rest">
        {foreignProjects.length > 0 &&
          `${t('contacts.erase.foreign', 'Ask the owners of {projects}: they decide there.', {
            projects: foreignProjects.map(({ name }) => name).join(', '),
          })} `}
        {t(
          'contacts.erase.backups',
          'Automatic backups hold {name} for up to 90 days, and saved files until you delete them. Sentences in notes and chats stay: search for the name.',
          { name: person.name },
        )}
      </p>
    </>
  )
}

function PaperList({ groups }: { groups: readonly PaperGroup[] }) {
  const { t, tPlural } = useTranslation()
  return (
    <ul>
      {groups.map(({ kind, freeYear = 0, numbers, count }) => (
        <li key={`${kind} ${freeYear}`} className="erase-papers">
          <span>
            <b>{countPapers(kind, count, tPlural)}</b> <span className="secondary">{numbers.join(', ')}</span>
          </span>
          {freeYear > new Date().getFullYear() && (
            <span className="secondary">
              {t('contacts.erase.free', 'may go from {year}', { year: String(freeYear) })}
            </span>
          )}
        </li>
      ))}
    </ul>
  )
}
