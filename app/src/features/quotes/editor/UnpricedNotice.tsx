import { useState } from 'react'
import { useLocation } from 'react-router'
import { useRecord } from '@/core/records'
import { isPaidFor } from '@/data/budget'
import type { Quote } from '@/data/records/customerQuotes'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'

/** A long list would push the sum of the quote off a phone. */
const shownNames = 3

/** Gear of the project that the new quote lacks, as nobody has named its price. */
export function UnpricedNotice({ projectId }: Pick<Quote, 'projectId'>) {
  const { t, tPlural } = useTranslation()
  const { state } = useLocation()
  const project = useRecord(projects, projectId ?? '')
  // A first dialog clears what the page before has said.
  const [names, setNames] = useState((state as { unpriced?: readonly string[] } | null)?.unpriced ?? [])
  if (!names.length) return null
  // The budget has no price for what somebody of the crew brings: it becomes a line here.
  const isPricedThere = [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].some(
    ({ items }) =>
      items.some(({ providerAssignments = [] }) =>
        providerAssignments.some((assignment) => isPaidFor(assignment) && !assignment.customRate),
      ),
  )
  const shown = names.slice(0, shownNames).join(', ')
  const count = names.length - shownNames
  return (
    <Notice
      tone="warning"
      title={tPlural('quotes.new.unpriced', names.length, {
        one: '{count} rented item has no price yet, and is not on this quote',
        other: '{count} rented items have no price yet, and are not on this quote',
      })}
      actions={
        projectId &&
        isPricedThere && (
          <ButtonLink size="sm" to={`/project/${encodeURIComponent(projectId)}?tab=budget`}>
            {t('quotes.new.prices', 'Enter prices')}
          </ButtonLink>
        )
      }
      onClose={() => setNames([])}
    >
      {count > 0 ? t('quotes.new.andMore', '{names} and {count} more', { names: shown, count }) : shown}
    </Notice>
  )
}
