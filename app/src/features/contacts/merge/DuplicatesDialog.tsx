import { useMemo, useState } from 'react'
import { pairKey, readSeparateContacts } from '@/core/contacts'
import { type DuplicatePair, type MatchReason, planContactDedupe } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Dialog, EmptyState } from '@/shared/components'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { Person } from './Person'
import { useMerge } from './useMerge'
import './DuplicatesDialog.css'

const shownAtOnce = 30

export const reasonLabel = (t: Translate, reason: MatchReason): string => {
  switch (reason) {
    case 'sameAccount':
      return t('contacts.reason.sameAccount', 'Same account')
    case 'sameName':
      return t('contacts.reason.sameName', 'Same name')
    case 'similarName':
      return t('contacts.reason.similarName', 'Similar name')
    case 'sameEmail':
      return t('contacts.reason.sameEmail', 'Same email address')
    case 'samePhone':
      return t('contacts.reason.samePhone', 'Same phone number')
  }
}

interface DuplicatesDialogProps {
  contacts: readonly Contact[]
  pairs: readonly DuplicatePair[]
  onKeepApart: (pair: DuplicatePair) => void
  onClose: () => void
}

/** Who probably stands twice in the address book: one press each. */
export function DuplicatesDialog({ contacts, pairs, onKeepApart, onClose }: DuplicatesDialogProps) {
  const { t, tPlural } = useTranslation()
  const { mergeInto, mergeAll, dialog } = useMerge()
  const [asksForAll, setAsksForAll] = useState(false)
  const plan = useMemo(() => {
    const named = new Set(pairs.flatMap(({ contactA, contactB }) => [contactA.id, contactB.id]))
    return planContactDedupe(
      contacts.filter(({ id }) => named.has(id)),
      { includeFuzzy: true, areSeparate: readSeparateContacts() },
    )
  }, [contacts, pairs])
  return (
    <>
      <Dialog
        isOpen
        width={680}
        title={t('contacts.merge.title', 'Likely duplicates')}
        onClose={onClose}
        actions={
          <>
            {plan.ops.length > 1 && (
              <Button onClick={() => setAsksForAll(true)}>
                {t('contacts.merge.all', 'Merge all {count}', { count: plan.idMap.size })}
              </Button>
            )}
            <Button variant="primary" onClick={onClose}>
              {t('common.done', 'Done')}
            </Button>
          </>
        }
      >
        {pairs.length === 0 && (
          <EmptyState illustration="list" title={t('contacts.merge.none', 'Everybody is here once')} />
        )}
        <ul className="duplicate-pairs">
          {pairs.slice(0, shownAtOnce).map((pair) => (
            <li key={pairKey(pair.contactA, pair.contactB)}>
              <p className="muted">{pair.reasons.map((reason) => reasonLabel(t, reason)).join(', ')}</p>
              <div className="both">
                {[pair.contactA, pair.contactB].map((contact) => (
                  <Person key={contact.id} contact={contact} />
                ))}
              </div>
              <div className="line">
                <Button size="sm" variant="quiet" onClick={oncePerPress(() => onKeepApart(pair))}>
                  {t('contacts.merge.twoPeople', 'Two people')}
                </Button>
                <Button size="sm" onClick={oncePerPress(() => mergeInto([pair.contactA, pair.contactB]))}>
                  {t('contacts.merge.action', 'Merge')}
                </Button>
              </div>
            </li>
          ))}
        </ul>
        {pairs.length > shownAtOnce && (
          <p className="muted">
            {t('contacts.import.moreErrors', 'and {count} more', { count: pairs.length - shownAtOnce })}
          </p>
        )}
      </Dialog>
      <ConfirmDialog
        isOpen={asksForAll}
        title={tPlural('contacts.merge.allTitle', plan.idMap.size, {
          one: 'Merge {count} duplicate?',
          other: 'Merge {count} duplicates?',
        })}
        message={t(
          'contacts.merge.allText',
          'Projects, gear and papers then name the contact that stays. You can undo it.',
        )}
        confirmText={t('contacts.merge.action', 'Merge')}
        onCancel={() => setAsksForAll(false)}
        onConfirm={() => {
          setAsksForAll(false)
          mergeAll(plan)
        }}
      />
      {dialog}
    </>
  )
}
