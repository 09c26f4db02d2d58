/*
 * Offers crew members and gear lent by connections in one searchable list. Both kinds become
 * entries that carry the provider they stand for, so choosing one only has to pass that on.
 */
import { useMemo } from 'react'
import { useSharedGear } from '@/core/rental-houses'
import { type ChosenProvider, matchOwnedGear } from '@/data/projects'
import { useTranslation } from '@/i18n'
import type { GearItem } from '@/types'
import { type ProviderPanelProps, SearchableProviderPanel } from './ProviderDropdownPanels'

interface CrewPanelProps extends ProviderPanelProps {
  crew: readonly { id: string; name?: string }[]
  /** The row that is given away; of several rows nobody can say which item is meant. */
  item: GearItem | undefined
  onChoose: (provider: ChosenProvider) => void
}

interface Entry {
  id: string
  name: string
  detail?: string
  provider: ChosenProvider
}

/** The crew, and what connections lend: the very item of the row comes first, all else once somebody searches. */
export function CrewPanel({ crew, item, onChoose, ...panel }: CrewPanelProps) {
  const { t } = useTranslation()
  const { items: lent } = useSharedGear()
  const { searchQuery } = panel
  const entries = useMemo(() => {
    const fitting = item ? matchOwnedGear(item, lent) : []
    // The id joins the lender's and the gear's, which keeps items of two lenders apart even if
    // their own ids are equal.
    const asEntry = (gear: (typeof lent)[number]): Entry => {
      const title = gear.label || gear.personal_shareable_rental_label || ''
      return {
        id: `${gear._sharedFromUserId} ${gear.id}`,
        name: `${title}, ${gear._sharedFromName}`,
        provider: { type: 'shared_connected_crew', lent: gear },
      }
    }
    // Other gear needs a single row and a search that is not blank. The comparison is by identity,
    // so matchOwnedGear has to return the very objects of the lent list.
    const others = item && searchQuery.trim() ? lent.filter((gear) => !fitting.includes(gear)) : []
    // Filtering the lent list again keeps its order, whatever order the matches come in.
    return [
      ...lent.filter((gear) => fitting.includes(gear)).map(asEntry),
      ...crew.map(
        ({ id, name = '' }): Entry => ({ id, name, provider: { type: 'crewmember', crewMemberId: id } }),
      ),
      ...others.map(asEntry),
    ]
  }, [crew, item, lent, searchQuery])
  return (
    <SearchableProviderPanel
      {...panel}
      title={t('provider.crewmember', 'Crew')}
      placeholder={t('provider.searchCrewGear', 'Search the crew and their gear')}
      items={entries}
      onSelect={({ provider }) => onChoose(provider)}
    />
  )
}
