import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import type { CatalogueItem, CatalogueSet, PublicGearRequest } from '@/data/rental-houses'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Stepper } from '@/shared/components'

type Entry = CatalogueItem | CatalogueSet

/** What a visitor has chosen, and the buttons at each entry by which they do. */
export function useRequestedGear(items: readonly Entry[]) {
  const { t } = useTranslation()
  const [chosen, setChosen] = useState<ReadonlyMap<string, number>>(new Map())
  const choose = (id: string, quantity: number) =>
    setChosen((before) => {
      const next = new Map(before)
      if (quantity) next.set(id, quantity)
      else next.delete(id)
      return next
    })
  return {
    chosen,
    requested: items.flatMap((entry): PublicGearRequest['requested_items'] => {
      const quantity = chosen.get(entry.id)
      if (!quantity) return []
      const row = { name: entry.name, quantity, owned_gear_id: entry.id }
      return [
        'subItems' in entry
          ? {
              ...row,
              type: 'set',
              subItems: entry.subItems.map(({ id, name, quantity: units }) => ({
                id,
                name,
                quantity: units,
              })),
            }
          : row,
      ]
    }),
    clear: () => setChosen(new Map()),
    control: ({ id, name, quantity: available }: Entry) => {
      const quantity = chosen.get(id)
      return quantity ? (
        <span className="request-units">
          <Stepper
            aria-label={t('rentalCatalogue.quantityOf', 'Quantity of {name}', { name })}
            value={quantity}
            max={available}
            onChange={(units) => choose(id, units)}
          />
          <IconButton
            icon={X}
            label={t('rentalCatalogue.remove', 'Remove {name}', { name })}
            onClick={() => choose(id, 0)}
          />
        </span>
      ) : (
        <Button
          size="sm"
          icon={Plus}
          aria-label={t('rentalCatalogue.addNamed', 'Add {name}', { name })}
          onClick={() => choose(id, 1)}
        >
          {t('rentalCatalogue.add', 'Add')}
        </Button>
      )
    },
  }
}
