import type { NoteFacts, RentalTransaction } from '@/data/records/rentalTransactions'

/** Names every field, also those that are empty: what is filled in later must not get onto a signed paper. */
const pick = (rental: Partial<RentalTransaction>) => {
  const { name, renter_name, renter_address, renter_reference, categories, start_date, end_date } = rental
  const { pickup_at, pickup_location, pickup_person, return_at, return_location, return_person } = rental
  return {
    name,
    renter_name,
    renter_address,
    renter_reference,
    categories,
    start_date,
    end_date,
    pickup_at,
    pickup_location,
    pickup_person,
    return_at,
    return_location,
    return_person,
  }
}

export const factsOf = (rental: RentalTransaction): NoteFacts => pick(rental)

/** The sub-rental as the paper of a closed note tells it. */
export const withFacts = (rental: RentalTransaction, facts: NoteFacts | undefined): RentalTransaction =>
  facts ? { ...rental, ...pick(facts) } : rental
