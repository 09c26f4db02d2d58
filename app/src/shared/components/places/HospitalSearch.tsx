/*
 * Lets somebody pick a hospital near a location from a popover and hands it on as one line of
 * text. The location is first reduced to a point or an address, and without either the button is
 * disabled and says why. `Choices` does the asking and shows the failure, the waiting, the empty
 * result or the list.
 */
import { Hospital as HospitalIcon } from 'lucide-react'
import { useState } from 'react'
import { useQuery } from '@/core/query'
import { pointOrAddress, type StopLocation } from '@/data/location'
import { findHospitals, type Hospital } from '@/data/location/services/findHospitals'
import { useTranslation } from '@/i18n'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { formatDrive } from '@/shared/utils/formatDrive'
import { Button } from '../Button'
import { Popover } from '../Popover'
import { serviceFailureText } from '../serviceFailureText'
import './HospitalSearch.css'

interface HospitalSearchProps {
  /** Around which place. */
  location: StopLocation | null
  /** Gets name, address and phone of the one that somebody has chosen. */
  onChoose: (hospital: string) => void
}

/** Offers the hospitals around a place. Somebody has to choose: not each of them has an emergency room. */
export function HospitalSearch({ location, onChoose }: HospitalSearchProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const offlineReason = useOfflineReason()
  // An empty string stands for no usable place and disables the button below.
  const place = location ? pointOrAddress(location) : ''
  const label = t('places.hospitals.find', 'Find hospitals nearby')
  return (
    <Popover
      label={label}
      isOpen={isOpen}
      onOpenChange={setIsOpen}
      trigger={
        <Button
          data-edits
          size="sm"
          className="hospital-search"
          icon={HospitalIcon}
          disabledReason={
            offlineReason ??
            (place ? undefined : t('places.hospitals.noPlace', 'Enter the address of the place first'))
          }
        >
          {label}
        </Button>
      }
    >
      <Choices
        place={place}
        onChoose={({ name, address, phone }) => {
          // Parts that are missing leave no stray commas: with all three it reads "Klinik, Deich
          // 4, Wittsand, 04834 1", and without a phone it ends after the address.
          onChoose([name, address, phone].filter(Boolean).join(', '))
          setIsOpen(false)
        }}
      />
    </Popover>
  )
}

/**
 * The query lives in this component because in the parent it would run as soon as the button is
 * drawn, before anybody has asked.
 */
function Choices({ place, onChoose }: { place: string; onChoose: (hospital: Hospital) => void }) {
  const { t } = useTranslation()
  // Answers are kept by place and never become stale, so opening the popover again for the same
  // place can use the cached list. Another place has another key and is asked for anew.
  const { data, error } = useQuery({
    queryKey: ['hospitals', place],
    queryFn: () => findHospitals(place),
    staleTime: Number.POSITIVE_INFINITY,
  })
  // Has to come before the check for missing data: a first request that failed has no data either,
  // and would look as if it were still searching.
  if (error) return <p role="alert">{serviceFailureText(error, t)}</p>
  if (data === undefined) return <p role="status">{t('places.hospitals.searching', 'Looking around …')}</p>
  // Two cases meet here. An empty list is truthy and means that there is no hospital around, while
  // null gets the text that the address was not found.
  if (!data?.length)
    return (
      <p role="status">
        {data
          ? t('places.hospitals.none', 'The map knows no hospital around here.')
          : t('places.notFound', 'No place has this address. Try it with the town, or enter a point.')}
      </p>
    )
  return (
    <>
      <ul className="hospital-choices">
        {data.map((hospital) => (
          <li key={hospital.name}>
            <button type="button" onClick={() => onChoose(hospital)}>
              <b>{hospital.name}</b>
              <span className="time">{formatDrive(hospital.distance)}</span>
              <small className="secondary">
                {[
                  hospital.hasEmergencyRoom && t('places.hospitals.emergency', 'Emergency room'),
                  hospital.address,
                  hospital.phone,
                ]
                  .filter(Boolean)
                  .join(' · ')}
              </small>
            </button>
          </li>
        ))}
      </ul>
      <small className="muted">
        {t(
          'places.hospitals.hint',
          'In a straight line. Ask whether the emergency room is open day and night.',
        )}{' '}
        © OpenStreetMap
      </small>
    </>
  )
}
