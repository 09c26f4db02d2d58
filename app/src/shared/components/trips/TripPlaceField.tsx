import { useEffect, useEffectEvent, useState } from 'react'
import { findRates } from '@/core/expenses/findRates'
import { isUnrated, type RatedPlace } from '@/data/billing'
import { TextField } from '@/shared/components'

interface TripPlaceFieldProps {
  label: string
  name: string
  /** The rates of the place that has this name now. */
  rates: RatedPlace
  onChange: (name: string) => void
  onFound: (rates: Required<RatedPlace>) => void
}

/** Where a trip goes. Once the field is left, it finds the rates of that place, unless somebody chose them. */
export function TripPlaceField({ label, name, rates, onChange, onFound }: TripPlaceFieldProps) {
  const [found, setFound] = useState<{ country: string; city: string; ratesOf: string } | null>(null)
  const look = async () => {
    if (!isUnrated(name, rates)) return
    const answer = await findRates(name)
    if (answer) setFound({ ...answer, ratesOf: name })
  }
  // The trip may have changed while somebody waited for the answer.
  const take = useEffectEvent((answer: NonNullable<typeof found>) => {
    if (answer.ratesOf === name && isUnrated(name, rates)) onFound(answer)
  })
  useEffect(() => {
    if (found) take(found)
  }, [found])
  return <TextField label={label} value={name} onChange={onChange} onBlur={() => void look()} />
}
