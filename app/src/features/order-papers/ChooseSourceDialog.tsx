/*
 * Lets a person search for a document and starts a new paper from the one pressed. The dialog
 * creates nothing itself: each source brings its own create function, whose answer decides whether
 * the dialog closes or shows a refusal. Without sources it explains what is needed first and
 * offers links in place of the search.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Dialog, SearchField } from '@/shared/components'
import { rankMatches } from '@/shared/utils/searchUtils'
import '@/shared/components/sales/CreateFromSourceModal.css'

export interface PaperSource {
  /**
   * Has to be unique in the list: it is the row's key and also marks which row was refused.
   */
  id: string
  number: string
  /**
   * May be empty; the number then takes its place as the heading of the row.
   */
  customer: string
  /** "Quote" or "Order confirmation", where there are both. */
  kind?: string
  /** Answers false where a choice of the customer is missing. */
  create: () => boolean
}

interface ChooseSourceDialogProps {
  title: string
  /**
   * The full list, not the matches, decides between search and explanation, so a search without
   * results keeps its field.
   */
  sources: readonly PaperSource[]
  /** What is needed first, where nothing can be chosen. */
  none: string
  /** Where else such a paper is made. */
  elsewhere?: { to: string; label: string }
  /**
   * Called on cancel and after a successful create, but not after a refusal.
   */
  onClose: () => void
}

/** Asks which document a new paper follows. */
export function ChooseSourceDialog({ title, sources, none, elsewhere, onClose }: ChooseSourceDialogProps) {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  // Holds the id of the last source that refused, so the alert stands in one row at a time and
  // moves when another refuses.
  const [refused, setRefused] = useState('')
  // Cut to 50 after ranking, so the best matches are the ones that stay; with 80 matches the last
  // 30 need a narrower search.
  const found = rankMatches(sources, query, ({ number, customer }) => [number, customer]).slice(0, 50)
  return (
    <Dialog
      isOpen
      title={title}
      onClose={onClose}
      actions={
        sources.length ? (
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
        ) : (
          <>
            {elsewhere && <ButtonLink to={elsewhere.to}>{elsewhere.label}</ButtonLink>}
            <ButtonLink to="/accounting/quotes">
              {t('orderPapers.confirmations.quotes', 'Open quotes')}
            </ButtonLink>
          </>
        )
      }
    >
      {sources.length ? (
        <>
          <SearchField
            label={t('orderPapers.choose', 'Customer, number')}
            value={query}
            onChange={setQuery}
          />
          <ul className="create-from">
            {found.map(({ id, number, customer, kind, create }) => (
              <li key={id}>
                <button type="button" onClick={() => (create() ? onClose() : setRefused(id))}>
                  <span className="grow clip">
                    <b>{customer || number}</b>
                    <small>{[kind, number].filter(Boolean).join(' ')}</small>
                    {refused === id && (
                      <small role="alert">
                        {t('orderPapers.undecided', 'The customer has not made all choices in this quote.')}
                      </small>
                    )}
                  </span>
                </button>
              </li>
            ))}
          </ul>
        </>
      ) : (
        <p>{none}</p>
      )}
    </Dialog>
  )
}
