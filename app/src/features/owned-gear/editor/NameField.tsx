import { useDeferredValue, useMemo, useState } from 'react'
import { linkGear } from '@/core/owned-gear'
import { categoryLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Button, Field, TypeaheadInput } from '@/shared/components'
import { deviceSearchOf, useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { isComposing } from '@/shared/utils/isComposing'
import type { LibraryItem } from '@/types'
import type { GearFormPart } from './gearForm'

interface NameFieldProps extends GearFormPart {
  /** The device of the library that the item is one of. */
  device: LibraryItem | undefined
  autoFocus: boolean
}

const mostOffered = 8

const isCalled = (text: string) => {
  const name = text.trim().toLowerCase()
  return (device: LibraryItem) => device.name.toLowerCase() === name
}

/** What the owner calls an item. A device of the library brings what is known of it. */
export function NameField({ item, set, field, device, autoFocus }: NameFieldProps) {
  const { t } = useTranslation()
  const { devices } = useLibraryDevices()
  const [isTyping, setIsTyping] = useState(false)
  const { value = '', error } = field('label')
  const query = useDeferredValue(isTyping ? value : '')
  const offered = useMemo(() => {
    const found = query.trim() ? deviceSearchOf(devices).find(query) : []
    // A whole name needs no choice: the list would only stand in front of the next field.
    return found.some(isCalled(query)) ? [] : found.slice(0, mostOffered)
  }, [devices, query])
  const choose = (chosen: LibraryItem | undefined) => {
    setIsTyping(false)
    if (chosen) set(linkGear(item, chosen, device))
  }
  /** Whoever types the whole name of a device means it, and finds its category without looking at the list. */
  const finish = () => {
    if (isTyping && value.trim() && !device) choose(devices.find(isCalled(value)))
    setIsTyping(false)
  }
  return (
    <Field
      label={t('ownedGear.name', 'Name')}
      error={error}
      className="name"
      hint={
        device && (
          <>
            <span className="clip">
              {t('ownedGear.linkedTo', 'In the library: {name}', { name: device.name })}
            </span>
            <Button variant="link" size="sm" onClick={() => set(linkGear(item, undefined, device))}>
              {t('ownedGear.unlink', 'Unlink')}
            </Button>
          </>
        )
      }
    >
      {(control) => (
        <TypeaheadInput
          {...control}
          autoFocus={autoFocus}
          value={value}
          placeholder={device?.name ?? t('ownedGear.nameHint', 'Type to search the library')}
          suggestions={offered.map(({ id, name, category }) => ({
            id,
            name,
            detail: category && categoryLabel(t, category),
          }))}
          onChange={(label) => {
            setIsTyping(true)
            set({ label })
          }}
          onSelect={({ id }) => choose(offered.find((known) => known.id === id))}
          onBlur={finish}
          onKeyDown={(event) => event.key === 'Enter' && !isComposing(event) && finish()}
        />
      )}
    </Field>
  )
}
