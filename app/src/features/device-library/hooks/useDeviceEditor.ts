import { useMemo, useState } from 'react'
import { deviceTemplateService } from '@/data/devices'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import type { DeviceAttribute, LibraryItem } from '@/types'
import {
  type DeviceDraft,
  type DraftAttribute,
  type DraftFault,
  draftAttribute,
  faultOf,
  fromDraft,
  hidesCatalog,
  toDraft,
  withCategoryAttributes,
} from '../logic/deviceDraft'
import { newDevice } from '../logic/ownDevices'
import { saveDevice } from './saveDevice'

/** Ports and mounts begin with fields for the first of them. */
const withFirstPart = (entry: DraftAttribute): DraftAttribute =>
  typeof entry.draft === 'string' || entry.draft.length ? entry : { ...entry, draft: [{}] }

/** The form of one device. */
export function useDeviceEditor(
  device: LibraryItem,
  { isNew, onSaved }: { isNew: boolean; onSaved: (device: LibraryItem) => void },
) {
  const [templateId, setTemplateId] = useState<string | null>(null)
  const form = useDraft<DeviceDraft, LibraryItem>(
    useMemo(() => toDraft(device), [device]),
    {
      name: `device:${isNew ? '' : device.id}`,
      fieldsOf: fromDraft,
      check: (draft) => ({ device: faultOf(draft) }),
      save: (_, whole) => {
        saveDevice(whole, isNew ? '' : device.name)
        onSaved(whole)
      },
    },
  )
  const { values: draft, set: change } = form
  const changeAttributes = (update: (attributes: DraftAttribute[]) => DraftAttribute[]) =>
    change((before) => ({ attributes: update(before.attributes) }))

  return {
    form,
    draft,
    templateId,
    /** What keeps the device from being saved, once somebody tried. */
    fault: form.faults.device as DraftFault | undefined,
    set: (fields: Partial<LibraryItem>) => change((before) => ({ device: { ...before.device, ...fields } })),
    setStockValue: (stockValue: string) => change({ stockValue }),
    setCategory: (category: string, subcategory?: string) =>
      change((before) => {
        const moved = { ...before.device, category, subcategory }
        return { device: moved, attributes: withCategoryAttributes(before.attributes, moved) }
      }),
    /** Begins again with a template, and keeps the words that were typed. */
    useTemplate: (id: string | null) => {
      setTemplateId(id)
      change(({ device: { name, brand, model, details, category, subcategory } }) => {
        const typed = { name, brand, model, details }
        const made = id && deviceTemplateService.createFromTemplate(id, typed)
        return toDraft(made || { ...newDevice(category, subcategory), ...typed })
      })
    },
    setAttribute: (index: number, value: DraftAttribute['draft']) =>
      changeAttributes((attributes) =>
        attributes.map((entry, place) => (place === index ? { ...entry, draft: value } : entry)),
      ),
    addAttribute: (attribute: DeviceAttribute) =>
      changeAttributes((attributes) =>
        attributes.some((entry) => entry.attribute.name === attribute.name)
          ? attributes
          : [...attributes, withFirstPart(draftAttribute(attribute))],
      ),
    removeAttribute: (index: number) =>
      changeAttributes((attributes) =>
        attributes.flatMap((entry, place) => {
          if (place !== index) return entry
          const isList = typeof entry.draft !== 'string'
          return hidesCatalog(draft.device, entry) ? { ...entry, draft: isList ? [] : '' } : []
        }),
      ),
  }
}
