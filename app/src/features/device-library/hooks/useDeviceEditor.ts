import { useState } from 'react'
import { putCustomDevices, setStockOverride } from '@/core/devices'
import {
  buildStockOverride,
  catalogRows,
  deviceTemplateService,
  getLoadedDeviceCatalog,
} from '@/data/devices'
import type { DeviceAttribute, LibraryItem } from '@/types'
import {
  type DeviceDraft,
  type DraftAttribute,
  draftAttribute,
  faultOf,
  fromDraft,
  hidesCatalog,
  toDraft,
  withCategoryAttributes,
} from '../logic/deviceDraft'
import { newDevice } from '../logic/ownDevices'

/** Own devices are stored as they are; of a stock device only what the user changed. */
function saveDevice(device: LibraryItem) {
  if (!device.isStock) return putCustomDevices([device])
  const raw = catalogRows(getLoadedDeviceCatalog() ?? {}).get(device.id)?.row
  setStockOverride(device.id, buildStockOverride(raw, device, device.category))
}

/** Ports and mounts begin with fields for the first of them. */
const withFirstPart = (entry: DraftAttribute): DraftAttribute =>
  typeof entry.draft === 'string' || entry.draft.length ? entry : { ...entry, draft: [{}] }

/** The form of one device. */
export function useDeviceEditor(device: LibraryItem) {
  const [draft, setDraft] = useState(() => toDraft(device))
  const [templateId, setTemplateId] = useState<string | null>(null)
  const [isDirty, setIsDirty] = useState(false)
  const [wasTried, setWasTried] = useState(false)
  const change = (update: (draft: DeviceDraft) => DeviceDraft) => {
    setIsDirty(true)
    setDraft(update)
  }
  const changeAttributes = (update: (attributes: DraftAttribute[]) => DraftAttribute[]) =>
    change((before) => ({ ...before, attributes: update(before.attributes) }))

  return {
    draft,
    isDirty,
    templateId,
    /** What keeps it from being saved, once somebody tried. */
    fault: wasTried ? faultOf(draft) : undefined,
    set: (fields: Partial<LibraryItem>) =>
      change((before) => ({ ...before, device: { ...before.device, ...fields } })),
    setStockValue: (stockValue: string) => change((before) => ({ ...before, stockValue })),
    setCategory: (category: string, subcategory?: string) =>
      change((before) => {
        const moved = { ...before.device, category, subcategory }
        return { ...before, device: moved, attributes: withCategoryAttributes(before.attributes, moved) }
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
    /** Answers the saved device; undefined when something is missing. */
    save: (): LibraryItem | undefined => {
      setWasTried(true)
      if (faultOf(draft)) return undefined
      const saved = fromDraft(draft)
      saveDevice(saved)
      return saved
    },
  }
}
