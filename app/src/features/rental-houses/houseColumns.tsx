/*
 * Defines the columns of the house list and the star that marks a favorite. Stored and shared
 * houses use the same columns and differ in the first one alone.
 */
import { Users } from 'lucide-react'
import { starRentalHouse } from '@/core/rental-houses'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { useTranslation } from '@/i18n'
import { FavoriteStar } from '@/shared/components/FavoriteStar'
import type { ListColumn } from '@/shared/components/ListPage'
import { ReachLinks } from '@/shared/components/ReachLinks'
import type { ListedHouse } from './houseView'

export const houseColumns: readonly ListColumn<ListedHouse>[] = [
  {
    id: 'star',
    width: 18,
    onPhone: 'start',
    // A shared house can't be starred, as it is no record of the user's, so an icon takes the
    // star's place.
    cell: (house) =>
      house.__shared ? <Users className="muted" size={16} /> : <HouseStar house={house} isInRow />,
  },
  { id: 'name', onPhone: 'name', cell: ({ name }) => name },
  {
    id: 'place',
    onPhone: 'detail',
    // Missing parts are dropped before joining, so a house with the city "Graz" and no country
    // reads "Graz", without a stray comma.
    cell: ({ city, __country }) => (
      <span className="clip">{[city, __country].filter(Boolean).join(', ')}</span>
    ),
  },
  { id: 'person', from: 780, cell: ({ contact_person }) => contact_person },
  { id: 'phone', width: 130, from: 560, cell: ({ phone }) => phone },
  {
    id: 'reach',
    onPhone: 'side',
    isPhoneOnly: true,
    cell: ({ name, phone }) => <ReachLinks name={name} phone={phone} />,
  },
]

/**
 * In a row the star leaves the tab order, so the Tab key doesn't stop at one star after another.
 */
export function HouseStar({ house, isInRow }: { house: UserRentalHouse; isInRow?: boolean }) {
  const { t } = useTranslation()
  return (
    <FavoriteStar
      value={house.name}
      resolveId={() => house.id}
      isFavorite={(key) => key === house.id && house.favorite === true}
      onToggle={() => starRentalHouse(house)}
      t={t}
      tabIndex={isInRow ? -1 : undefined}
    />
  )
}
