import type { Contact } from '@/data/records/contacts'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { useContact } from '../contacts'

type Reach = Pick<UserRentalHouse, 'contact_person' | 'phone' | 'email'>

/** Whom to ring at a house: its contact as the address book has them now, else what was typed. */
export const reachOfHouse = (house: Reach, contact: Contact | undefined): Reach => ({
  contact_person: contact?.name || house.contact_person,
  phone: contact?.phone || house.phone,
  email: contact?.email || house.email,
})

export function useHouseContact<House extends Reach & Pick<UserRentalHouse, 'contact_id'>>(
  house: House,
): House {
  const contact = useContact(house.contact_id ?? '')
  return contact ? { ...house, ...reachOfHouse(house, contact) } : house
}
