/*
 * Brings stored rental houses into the app's search. A match in one of five fields counts by that
 * field's weight, and a result leads to the page with the house named in the address.
 */
import { Warehouse } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type UserRentalHouse, userRentalHouses } from '@/data/records/userRentalHouses'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'

/**
 * The country is matched as stored, without the translation that the page's own search uses.
 */
const matchRentalHouse = fieldMatcher(({ name, city, country, contact_person, notes }: UserRentalHouse) => [
  { key: 'name', value: name, weight: FIELD_WEIGHTS['rentalHouse.name'] },
  { key: 'city', value: city, weight: FIELD_WEIGHTS['rentalHouse.city'] },
  { key: 'country', value: country, weight: FIELD_WEIGHTS['rentalHouse.country'] },
  { key: 'contact', value: contact_person, weight: FIELD_WEIGHTS['rentalHouse.contactPerson'] },
  { key: 'notes', value: notes, weight: FIELD_WEIGHTS.notes },
])

export const searchKinds = [
  searchKind<UserRentalHouse>({
    id: 'rentalHouse',
    title: (t) => t('navigation.pages.rentalHouses', 'Rental Houses'),
    icon: Warehouse,
    order: 55,
    page: '/rental-houses',
    records: userRentalHouses,
    match: matchRentalHouse,
    // Encoding the id keeps characters such as & or # from cutting the address short.
    toResult: ({ id, name, city }) => ({
      id,
      name,
      to: `/rental-houses?focus=house:${encodeURIComponent(id)}`,
      place: city,
      location: city,
    }),
  }),
]
