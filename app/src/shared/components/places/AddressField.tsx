/*
 * A text field for an address with a button that looks the address up on the map. The point goes
 * to `onFound`, while the outcome appears below the field as a hint or an error. The text itself
 * is changed only by typing, not by the search.
 */
import { MapPinned } from 'lucide-react'
import { useState } from 'react'
import type { Coordinates } from '@/data/location'
import { geocodeAddress } from '@/data/location/services/geocodeAddress'
import { useTranslation } from '@/i18n'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { IconButton } from '../Button'
import { serviceFailureText } from '../serviceFailureText'
import { TextField } from '../TextField'

interface AddressFieldProps {
  value: string
  onChange: (address: string) => void
  onFound: (point: Coordinates) => void
  onFocus: () => void
  onBlur: () => void
}

/** An address, and its point on the map for whoever asks for it. */
export function AddressField({ value, onChange, onFound, onFocus, onBlur }: AddressFieldProps) {
  const { t } = useTranslation()
  const offlineReason = useOfflineReason()
  const [isSearching, setIsSearching] = useState(false)
  // The outcome is kept together with the address that was searched, so it can be told whether it
  // still applies.
  const [answer, setAnswer] = useState<{ address: string; hint?: string; error?: string } | null>(null)

  const search = async () => {
    setIsSearching(true)
    try {
      const place = await geocodeAddress(value)
      if (place) onFound(place)
      setAnswer(
        place
          ? {
              address: value,
              hint: `${t('places.found', 'Found: {place}.', { place: place.displayName || value })} © OpenStreetMap`,
            }
          : {
              address: value,
              error: t(
                'places.notFound',
                'No place has this address. Try it with the town, or enter a point.',
              ),
            },
      )
    } catch (error) {
      // A failed request becomes a text at the field. As the error ends here, the line after it
      // still runs and the button stops being busy.
      setAnswer({ address: value, error: serviceFailureText(error, t) })
    }
    setIsSearching(false)
  }
  // An outcome shows only while the field holds exactly the searched text: one more letter hides
  // it, and removing that letter brings it back.
  const { hint, error } = answer?.address === value ? answer : {}
  return (
    <TextField
      label={t('places.address', 'Address')}
      value={value}
      onChange={onChange}
      onFocus={onFocus}
      onBlur={onBlur}
      autoComplete="off"
      hint={hint}
      error={error ?? null}
      suffix={
        value.trim() && (
          <IconButton
            data-edits
            size="sm"
            icon={MapPinned}
            label={t('places.find', 'Find on the map')}
            busy={isSearching}
            disabledReason={offlineReason}
            onClick={() => void search()}
          />
        )
      }
    />
  )
}
