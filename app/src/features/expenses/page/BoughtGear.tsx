/*
 * Offers own gear that matches the line items of a receipt, to be linked with one press. The outer
 * component settles whether there is anything to ask, and only then is Choice mounted, which loads
 * the devices and does the matching. Once the expense carries a link to gear or an asset, the
 * whole section disappears.
 */
import { Link2 } from 'lucide-react'
import { useMemo } from 'react'
import { linkOwnedGear } from '@/core/expenses'
import { offerUndo, useRecords } from '@/core/records'
import { needsRate } from '@/data/billing'
import { matchLineItemsToOwnedGear } from '@/data/owned-gear'
import type { Expense } from '@/data/records/expenses'
import { ownedGear } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'

const most = 3

/** Own gear that the receipt names, each with one press to say that it was bought with it. */
export function BoughtGear({ expense }: { expense: Expense }) {
  // Falls back to the items of the e-invoice only where the expense has no list at all; an empty
  // list of its own counts, and then nothing is asked.
  const items = expense.lineItems ?? expense.eInvoice?.lineItems
  const hasGear = useRecords(ownedGear).length > 0
  // An expense without an exchange rate has to wait: its price in euros becomes that of the gear.
  const isOpen = !expense.linkedOwnedGearId && !expense.linkedAssetId && !needsRate(expense)
  return hasGear && isOpen && items?.length ? <Choice expense={expense} items={items} /> : null
}

function Choice({ expense, items }: { expense: Expense; items: readonly object[] }) {
  const { t } = useTranslation()
  const gear = useRecords(ownedGear)
  const { devices } = useLibraryDevices()
  const titleOf = useGearTitle()
  // Several line items can match the same piece, so the ids go through a set and each piece is
  // listed once. Filtering `gear` keeps its order, not that of the receipt: matches g2, g1, g2
  // among g1, g2, g3 give g1, g2. The cut to three comes last, after the duplicates are gone.
  const found = useMemo(() => {
    const matches = matchLineItemsToOwnedGear(items, gear, devices)
    const ids = new Set(matches.map(({ matchedOwnedGearId }) => matchedOwnedGearId))
    return gear.filter(({ id }) => ids.has(id)).slice(0, most)
  }, [items, gear, devices])
  // Without a match the heading must not stand there alone. This comes after all the hooks, which
  // may not be skipped.
  if (!found.length) return null
  const linked = t('expenses.links.gearLinked', 'Linked to your gear')
  return (
    <section className="facts">
      <h2>{t('expenses.links.bought', 'Did you buy this with it?')}</h2>
      {found.map((item) => (
        <p key={item.id} className="line">
          <span className="clip grow">{titleOf(item)}</span>
          <Button
            size="sm"
            icon={Link2}
            onClick={oncePerPress(() => offerUndo(linked, linkOwnedGear(expense, item.id)))}
          >
            {t('banking.link', 'Link')}
          </Button>
        </p>
      ))}
    </section>
  )
}
