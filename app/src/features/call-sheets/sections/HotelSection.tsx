/*
 * Edits the hotels of the project together with the hotel and catering texts of one sheet.
 * HotelsEditor works on the project list and runs withPlacesOnSheet for this sheet alongside its
 * change. The fields below it write to the sheet through the functions made by textsOf, inside one
 * co-edited block. Address, phone and rooms appear once the sheet has a hotel name of its own.
 */
import { withPlacesOnSheet } from '@/data/call-sheets'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { useTranslation } from '@/i18n'
import { SuggestField, TextArea, TextField } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { HotelsEditor } from '@/shared/components/places'
import { isSameName } from '@/shared/utils/shape'
import { type SectionProps, textsOf } from './sectionProps'

/** Where people sleep and eat. */
export function HotelSection(props: SectionProps) {
  const { t } = useTranslation()
  // Calling the result with a field name gives the props to spread into an input, so
  // hotel('phone') binds the phone of this sheet's hotel and not that of the project's.
  const hotel = textsOf(props, 'hotel')
  const catering = textsOf(props, 'catering')
  // A project without a production hub gives an empty list. Hotels without a name are left out of
  // the suggestions, because flatMap drops the empty array they map to.
  const hotels = props.project.productionHub?.hotels ?? []
  // The project hotel whose name matches the one on the sheet. Its details serve as placeholders
  // here and are not written into the sheet's fields.
  const known = hotels.find(({ name }) => isSameName(name, props.sheet.hotel?.name))
  return (
    <>
      <HotelsEditor
        projectId={props.project.id}
        alsoChange={(current) => withPlacesOnSheet(current, props.sheet.id)}
      />
      <CoEdited id={entityIds.callSheetSection(props.sheet.id, 'hotel')} className="stack">
        <div className="sheet-fields">
          <SuggestField
            options={hotels.flatMap(({ name }) => name || [])}
            label={t('callSheet.hotel.other', 'Another hotel on this day')}
            hint={t('callSheet.hotel.otherHint', 'Without one, that of the project is printed.')}
            {...hotel('name')}
          />
          {props.sheet.hotel?.name && (
            <>
              <TextField
                label={t('places.address', 'Address')}
                placeholder={known?.address}
                {...hotel('address')}
              />
              <TextField
                label={t('places.phone', 'Phone')}
                type="tel"
                placeholder={known?.phone}
                {...hotel('phone')}
              />
              <TextField
                label={t('places.rooms', 'Who sleeps where')}
                placeholder={known?.departmentRooms}
                {...hotel('departmentRooms')}
              />
            </>
          )}
        </div>
        <div className="sheet-fields">
          <TextField label={t('callSheet.catering.place', 'Lunch at')} {...catering('lunchLocation')} />
          <TextField label={t('callSheet.catering.budget', 'Budget')} {...catering('budget')} />
          <TextArea
            rows={2}
            className="wide"
            label={t('callSheet.catering.notes', 'About catering')}
            {...catering('notes')}
          />
        </div>
      </CoEdited>
    </>
  )
}
