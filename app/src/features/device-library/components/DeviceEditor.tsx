import { useEffect, useMemo, useRef, useState } from 'react'
import { categoryLabel, DEVICE_CATEGORIES, GROUPED_CATEGORIES } from '@/data/devices'
import { isEstimatedValue } from '@/data/insurance'
import { type Translate, useTranslation } from '@/i18n'
import { FormDialog, Select, TextArea, TextField } from '@/shared/components'
import { findTooLong } from '@/shared/components/findTooLong'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { getCurrencySign } from '@/shared/utils/currency'
import { readQuantity } from '@/shared/utils/quantity'
import type { LibraryItem } from '@/types'
import { useDeviceEditor } from '../hooks/useDeviceEditor'
import type { DraftFault } from '../logic/deviceDraft'
import { subcategoryOf, topCategoryOf } from '../logic/filterDevices'
import { AddAttribute } from './AddAttribute'
import { AttributeField } from './AttributeField'
import { TemplateSelector } from './TemplateSelector'
import './DeviceEditor.css'

interface DeviceEditorProps {
  device: LibraryItem
  /** The device is not in the library yet. */
  isNew: boolean
  onSaved: (device: LibraryItem) => void
  onClose: () => void
}

const nameFault = (t: Translate, fault: DraftFault | undefined) => {
  if (fault === 'noName') return t('library.editor.noName', 'Give the device a name.')
  return fault === 'badName' && t('library.editor.badName', 'This word can’t be a name. Choose another one.')
}

export function DeviceEditor({ device: opened, isNew, onSaved, onClose }: DeviceEditorProps) {
  const { t, locale } = useTranslation()
  const { devices } = useLibraryDevices()
  const device = devices.find(({ id }) => id === opened.id) ?? opened
  const editor = useDeviceEditor(device, { isNew, onSaved })
  const { draft, fault } = editor
  const { name, brand = '', model = '', category = '', subcategory = '', isStock } = draft.device
  const textField = isStock ? 'notes' : 'details'

  const groups = useMemo(() => {
    const found = new Set(
      devices.filter((other) => other.isStock && topCategoryOf(other) === category).map(subcategoryOf),
    )
    found.delete('')
    return GROUPED_CATEGORIES.includes(category) ? [...found] : []
  }, [devices, category])
  const isNameTaken = isNew && devices.some((other) => other.name.toLowerCase() === name.trim().toLowerCase())

  const attributes = useRef<HTMLUListElement>(null)
  const [addedName, setAddedName] = useState<string | null>(null)
  useEffect(() => {
    if (addedName === null) return
    const field = attributes.current?.querySelector(`[data-name="${CSS.escape(addedName)}"]`)
    field?.querySelector<HTMLElement>('input, button')?.focus()
    setAddedName(null)
  }, [addedName])

  const categoryOptions = DEVICE_CATEGORIES.map((value) => ({ value, label: categoryLabel(t, value) })).sort(
    (a, b) => a.label.localeCompare(b.label),
  )
  return (
    <FormDialog
      form={editor.form}
      width={640}
      className="device-editor"
      onClose={onClose}
      title={
        isNew
          ? t('library.newDevice', 'New device')
          : t('library.editor.title', 'Edit {name}', { name: device.name })
      }
      description={
        isStock &&
        t('library.editor.stockHint', 'Your changes stay on top of the catalog, also when it is updated.')
      }
    >
      {!isStock && (
        <div className="fields">
          <TextField
            className="wide"
            label={t('library.editor.name', 'Name')}
            value={name}
            onChange={(text) => editor.set({ name: text })}
            error={nameFault(t, fault)}
            hint={
              isNameTaken &&
              t(
                'library.editor.nameTaken',
                'The library has a device of this name. Yours will be shown first.',
              )
            }
          />
          {isNew && !device.stockDeviceId && (
            <TemplateSelector value={editor.templateId} onChange={editor.useTemplate} />
          )}
          <Select
            label={t('library.editor.category', 'Category')}
            value={category || null}
            placeholder={t('library.editor.noCategory', 'Choose')}
            onChange={(next) => editor.setCategory(next)}
            options={categoryOptions}
          />
          {groups.length > 0 && (
            <Select
              label={t('library.editor.group', 'Kind')}
              value={subcategory || null}
              placeholder={t('library.editor.noCategory', 'Choose')}
              onChange={(next) => editor.setCategory(category, next)}
              options={groups.map((value) => ({ value, label: categoryLabel(t, value) }))}
              error={fault === 'noGroup' && t('library.editor.noGroup', 'Choose what kind it is.')}
            />
          )}
        </div>
      )}
      <div className="fields">
        <TextField
          label={t('library.editor.brand', 'Maker')}
          value={brand}
          onChange={(text) => editor.set({ brand: text })}
        />
        {!isStock && (
          <TextField
            label={t('library.editor.model', 'Model')}
            value={model}
            onChange={(text) => editor.set({ model: text })}
          />
        )}
        <TextField
          label={t('deviceAttributes.stockValue', 'Replacement Value')}
          inputMode="decimal"
          suffix={getCurrencySign(locale)}
          value={draft.stockValue}
          onChange={editor.setStockValue}
          hint={
            isEstimatedValue(device.id, readQuantity(draft.stockValue)) &&
            t('library.editor.valueEstimated', 'Estimated: it can be a third off.')
          }
        />
      </div>
      <section>
        <h3>{t('library.specification', 'Specification')}</h3>
        <ul ref={attributes} className="attributes">
          {draft.attributes.map((entry, index) => (
            <AttributeField
              key={entry.attribute.name}
              entry={entry}
              category={category}
              onChange={(value) => editor.setAttribute(index, value)}
              onRemove={() => editor.removeAttribute(index)}
            />
          ))}
        </ul>
        <AddAttribute
          category={category}
          existingNames={draft.attributes.map(({ attribute }) => attribute.name)}
          onAdd={(attribute) => {
            editor.addAttribute(attribute)
            setAddedName(attribute.name)
          }}
        />
      </section>
      <TextArea
        label={t('library.notes', 'Notes')}
        value={String(draft.device[textField] ?? '')}
        onChange={(text) => editor.set({ [textField]: text })}
        error={fault === 'tooLong' && findTooLong(t, draft.device[textField])}
      />
      {fault === 'badNumber' && (
        <p role="alert" className="ui-inline-error">
          {t('library.editor.hasBadNumber', 'One of the figures is no number.')}
        </p>
      )}
    </FormDialog>
  )
}
