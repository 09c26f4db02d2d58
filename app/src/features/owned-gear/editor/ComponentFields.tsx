/*
 * Edits the list of parts that belong to each unit of an item. A part is either free text or a
 * link to another item of the register, told apart by owned_gear_id. Adding, renaming, sorting,
 * removing and linking all pass through change, which hands an edit of the latest list to the
 * form's set. The register supplies the titles of linked items, how many units can be linked and
 * which items can still be chosen. Photos of a removed part are let go only after its undo has
 * lapsed.
 */
import { Link2, Plus } from 'lucide-react'
import { useMemo, useRef } from 'react'
import { forgetGearPhotos } from '@/core/owned-gear/photos'
import { countUnits, findLinkChoices, photoOfPart } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Badge, Button, Combobox, DeleteButton, Stepper, TextField } from '@/shared/components'
import { GearPhotos } from '@/shared/components/GearPhotos'
import { Grip } from '@/shared/components/Grip'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { isActionPressed } from '@/shared/services/isActionPressed'
import { generateId } from '@/shared/utils/generateId'
import { isComposing } from '@/shared/utils/isComposing'
import type { GearFormPart } from './gearForm'

type Part = NonNullable<OwnedGearItem['components']>[number]

/** What belongs to each unit: parts by their names, and other items of the register. */
export function ComponentFields({ item, set }: GearFormPart) {
  const { t } = useTranslation()
  const register = useListedGear()
  const section = useRef<HTMLElement>(null)
  const parts = item.components ?? []
  // Gives the choices with their free units, the limit for a part already linked, and how many of
  // this item's own units are parts elsewhere. It is worked out again whenever the item or the
  // register changes.
  const links = useMemo(() => findLinkChoices(item, register), [item, register])
  const titles = useMemo(() => new Map(register.map(({ id, __title }) => [id, __title])), [register])
  // The edit gets the list as it is when set runs, not the one rendered. This matters to callers
  // that act later, such as the undo in remove, which must not overwrite changes made meanwhile.
  const change = (edit: (parts: Part[]) => Part[]) =>
    set(({ components = [] }) => ({ components: edit(components) }))
  // Replaces the one part with a changed copy and keeps the other objects as they are.
  const update = (id: string, fields: Partial<Part>) =>
    change((all) => all.map((part) => (part.id === id ? { ...part, ...fields } : part)))
  const add = () => {
    // Made before the change, because the same id is needed afterwards to find the new field.
    const id = generateId()
    change((all) => [...all, { id, name: '', quantity: 1, photos: [] }])
    // The row isn't in the document until the change has been rendered, so focusing waits for the
    // next frame. If the field isn't there by then, nothing happens.
    requestAnimationFrame(() => section.current?.querySelector<HTMLElement>(`[data-part="${id}"]`)?.focus())
  }
  /** Removes a part, and its photos once nobody can take that back. */
  const remove = async (part: Part) => {
    // Read before the part is taken out, as undo needs the old position. With A, B, C and B
    // removed, place is 1, and toSpliced(1, 0, B) gives A, B, C again. If the list has become
    // shorter meanwhile, the part goes to the end.
    const place = parts.indexOf(part)
    change((all) => all.filter(({ id }) => id !== part.id))
    // A part without photos is gone at once: neither the message nor the undo below is reached.
    if (!part.photos?.length) return
    // Waits until the message is answered or gone; the undo itself runs in onClick.
    const isBack = await isActionPressed({
      message: t('ownedGear.componentRemoved', '{name} removed', { name: part.name }),
      action: {
        label: t('common.undo', 'Undo'),
        onClick: () => change((all) => all.toSpliced(place, 0, part)),
      },
    })
    // Must come after the wait. Photos forgotten earlier would be missing from a part that is
    // brought back.
    if (!isBack) await forgetGearPhotos(part.photos.map(photoOfPart))
  }
  // The title is copied into the part as its name, which is shown if the linked item has no title
  // in the register later. The Combobox keeps null as its value, so it is empty again for the next
  // link.
  const link = (id: string | null) => {
    if (id) {
      change((all) => [
        ...all,
        { id: generateId(), name: titles.get(id) ?? '', quantity: 1, photos: [], owned_gear_id: id },
      ])
    }
  }
  return (
    <section ref={section} className="components">
      <h3>
        {t('ownedGear.components', 'Components')}{' '}
        <small className="muted">{t('ownedGear.ofEachUnit', 'of each unit')}</small>
      </h3>
      <SortableList items={parts} onReorder={(sorted) => change(() => sorted)}>
        {parts.map((part) => {
          // A linked part shows the other item's title and can't be renamed here. Its quantity
          // ends at what the register allows, that of a written part at 999.
          const { id, name, quantity, owned_gear_id: linked } = part
          return (
            <SortableItem key={id} id={id} disabled={parts.length < 2} className="component">
              {({ listeners }) => (
                <>
                  {/* It stays there for one part: without a handle the whole row would be one. */}
                  <Grip hidden={parts.length < 2} {...listeners} />
                  {linked ? (
                    <span className="linked grow">
                      <span className="clip">{titles.get(linked) || name}</span>
                      <Badge>
                        <Link2 />
                        {t('ownedGear.linkedItem', 'Linked item')}
                      </Badge>
                    </span>
                  ) : (
                    <TextField
                      className="grow"
                      aria-label={t('ownedGear.componentName', 'Name of the component')}
                      placeholder={t('ownedGear.componentExample', 'Sun hood')}
                      autoComplete="off"
                      data-part={id}
                      value={name}
                      onChange={(text) => update(id, { name: text })}
                      onBlur={() => !name.trim() && change((all) => all.filter((part) => part.id !== id))}
                      onKeyDown={(event) => {
                        // An Enter that only confirms composed input, as with Japanese, must not
                        // start a new part. Neither does Enter in a blank field, which would pile
                        // up nameless rows.
                        if (event.key !== 'Enter' || isComposing(event) || !name.trim()) return
                        // Keeps Enter from its default action, such as submitting a surrounding
                        // form.
                        event.preventDefault()
                        // Focus then moves to the new row. The blur this causes leaves the present
                        // row alone, as its name isn't blank.
                        add()
                      }}
                    />
                  )}
                  <Stepper
                    aria-label={t('ownedGear.quantityOf', 'Quantity of {name}', { name })}
                    value={quantity}
                    max={linked ? links.limitOf(linked) : 999}
                    onChange={(count) => update(id, { quantity: count })}
                  />
                  <GearPhotos
                    photos={part.photos ?? []}
                    label={t('ownedGear.photo.ofPart', 'Add a photo of {name}', { name })}
                    alt={t('ownedGear.photo.part', 'Component photo')}
                    onChange={(edit) =>
                      change((all) =>
                        all.map((known) =>
                          known.id === id ? { ...known, photos: edit(known.photos ?? []) } : known,
                        ),
                      )
                    }
                  />
                  <DeleteButton
                    label={t('ownedGear.removeComponent', 'Remove {name}', { name })}
                    onDelete={() => void remove(part)}
                  />
                </>
              )}
            </SortableItem>
          )
        })}
      </SortableList>
      <div className="add">
        <Button size="sm" icon={Plus} onClick={add}>
          {t('ownedGear.addComponent', 'Add component')}
        </Button>
        {links.choices.length > 0 && (
          <Combobox
            aria-label={t('ownedGear.linkItem', 'Link owned item')}
            placeholder={t('ownedGear.linkItem', 'Link owned item')}
            value={null}
            onChange={link}
            options={links.choices.map(({ item: choice, free }) => ({
              value: choice.id,
              label: titles.get(choice.id) ?? '',
              detail: t('ownedGear.freeCount', '{count} free', { count: free }),
            }))}
          />
        )}
      </div>
      {links.ownClaimed > 0 && (
        <p className="secondary">
          {t(
            'ownedGear.isPart',
            'Of {units} units {parts} belong to other items, {free} are free. What is a part takes no linked items.',
            { units: countUnits(item), parts: links.ownClaimed, free: links.ownFree },
          )}
        </p>
      )}
    </section>
  )
}
