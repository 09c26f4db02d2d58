import { Star } from 'lucide-react'
import { useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { Combobox } from '../Combobox'
import { FavoriteStar } from '../FavoriteStar'
import type { FieldProps } from '../Field'
import type { DeviceChoice } from './useDeviceOptions'
import { useFavoriteDevices } from './useFavoriteDevices'

/** Who edits a value that several people share. */
export interface FieldLock {
  /** Name of somebody else who edits the value now. */
  holder?: string
  /** Keeps the value for this user a little longer. */
  refresh: () => void
}

interface DeviceSelectFieldProps extends FieldProps {
  /** The device's name in the catalogue; "" for none. */
  value: string
  onChange: (value: string) => void
  options: readonly DeviceChoice[]
  /** What the field shows without a device. */
  noneLabel: string
  readOnly?: boolean
  /** False where the choice has no meaning now: the field is dimmed and disabled. */
  isActive?: boolean
  lock?: FieldLock
  /** Shows the choices without a press, as soon as there are any. The field needs the focus for that. */
  startsOpen?: boolean
  /** Leaves out the star, for choices that are no devices of the catalogue, such as a battery plate. */
  withoutStar?: boolean
}

/** Chooses one device of a category, found by typing, with the star that makes it a favourite. */
export function DeviceSelectField({
  value,
  onChange,
  options,
  noneLabel,
  readOnly = false,
  isActive = true,
  lock,
  withoutStar = false,
  className,
  hint,
  ...field
}: DeviceSelectFieldProps) {
  const { t } = useTranslation()
  const favorites = useFavoriteDevices()
  const choices = useMemo(() => {
    const devices = options.map(({ value, label, isFavorite, detail, keywords }) => ({
      value,
      label: label.replace(/^★ /, ''),
      keywords,
      detail: (
        <span className="line">
          {detail}
          {isFavorite && <Star className="ui-star-mark" aria-label={t('library.isFavorite', 'Favorite')} />}
        </span>
      ),
    }))
    // A device that the list does not know, or not yet, is chosen all the same.
    const isKnown = !value || options.some((option) => option.value === value)
    return [
      ...(value ? [{ value: '', label: noneLabel }] : []),
      ...(isKnown ? [] : [{ value, label: value }]),
      ...devices,
    ]
  }, [options, value, noneLabel, t])
  return (
    <Combobox
      {...field}
      className={classNames(className, !isActive && 'opacity-60')}
      hint={lock?.holder ? t('ui.field.lockedBy', '{name} is editing this', { name: lock.holder }) : hint}
      value={value || null}
      onChange={(next) => {
        lock?.refresh()
        if ((next ?? '') !== value) onChange(next ?? '')
      }}
      options={choices}
      placeholder={noneLabel}
      disabled={readOnly || !isActive || Boolean(lock?.holder)}
      clearable={false}
      wraps
      end={
        !withoutStar &&
        value && <FavoriteStar {...favorites} value={value} t={t} readOnly={readOnly} tabIndex={-1} />
      }
    />
  )
}
