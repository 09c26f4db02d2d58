/*
 * Joins the sections for what the whole project needs and connects each to the place where its
 * data is stored. Lenses, vehicles and delivery belong to the requirements; carts and travel legs
 * are fields of the project itself, so they are written with changeProject. The stored parts are
 * picked out one by one and prepared in memos, so that an edit in one section gives the others no
 * new props.
 */
import { useMemo } from 'react'
import { useProject } from '@/core/projects'
import { projectVehicles, readRequirements, withVehicles } from '@/data/projects'
import type { LensRequirements, ProjectCart, ProjectVehicle, TransportLeg } from '@/types'
import { CartsSection } from './CartsSection'
import type { ProjectCamera } from './controls/CameraToggles'
import { DeliverySection } from './DeliverySection'
import { LensesSection } from './LensesSection'
import { TravelSection, VehiclesSection } from './TransportSection'
import type { RequirementsApi } from './useProjectRequirements'

interface ProductionFormProps {
  projectId: string
  cameras: readonly ProjectCamera[]
  api: RequirementsApi
}

/** What the whole project needs. */
export function ProductionForm({ projectId, cameras, api }: ProductionFormProps) {
  const project = useProject(projectId)
  const { changeProject, changeRequirements, setRequirement } = api
  // The callbacks stay the same objects until the api hands out other functions. Made anew on each
  // render, they would defeat the memo around LensesSection.
  const actions = useMemo(
    () => ({
      changeLenses: (key: string, update: (lenses: LensRequirements) => LensRequirements) =>
        changeRequirements(key, (before) => {
          // A project without lenses starts from an empty object. An update that returns the very
          // object it was given means no change, and then the requirements are passed back as they
          // are.
          const lenses = update(before.lenses ?? {})
          return lenses === before.lenses ? before : { ...before, lenses }
        }),
      // Goes through withVehicles instead of setting the field, since vehicles are stored in two
      // places, which the reading below combines again.
      setVehicles: (vehicles: ProjectVehicle[]) =>
        changeRequirements('vehicles', (before) => withVehicles(before, vehicles)),
      setLegs: (transportation: TransportLeg[]) =>
        changeProject('transportation', (before) => ({ ...before, transportation })),
      setCarts: (cartsAccessories: ProjectCart[]) =>
        changeProject('carts', (before) => ({ ...before, cartsAccessories })),
    }),
    [changeProject, changeRequirements],
  )
  const stored = project?.projectRequirements
  const specs = stored?.cameraSpecs
  const lenses = stored?.lenses
  // This is the transportation of the requirements, which carries the cars. The field of the same
  // name on the project holds the travel legs, so the two must not be mixed up.
  const cars = stored?.transportation
  const storedVehicles = stored?.vehicles
  // Depends on the two stored parts and not on the whole requirements, which are replaced with
  // every edit, so that the array stays the same while something else changes.
  const vehicles = useMemo(
    () => projectVehicles({ vehicles: storedVehicles, transportation: cars }),
    [storedVehicles, cars],
  )
  return (
    <>
      <DeliverySection specs={specs} company={stored?.productionCompany?.name} set={setRequirement} />
      <LensesSection
        lenses={useMemo(() => readRequirements({ lenses }).lenses ?? {}, [lenses])}
        cameras={cameras}
        shootingPeriods={project?.shootSchedule?.shootingPeriods}
        change={actions.changeLenses}
      />
      <CartsSection carts={project?.cartsAccessories} onChange={actions.setCarts} />
      <VehiclesSection projectId={projectId} vehicles={vehicles} onChange={actions.setVehicles} />
      <TravelSection legs={project?.transportation} onChange={actions.setLegs} />
    </>
  )
}
