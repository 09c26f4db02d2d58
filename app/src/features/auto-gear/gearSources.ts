/*
 * Registers the gear generator as a gear source, whose dialog code is imported when `load` is
 * called.
 */
import { WandSparkles } from 'lucide-react'
import type { GearSource } from '@/shared/contexts/registries'

export const generateGear: GearSource = {
  id: 'auto-gear',
  order: 10,
  titleKey: 'autoGear.generate.title',
  title: 'Generate gear',
  icon: WandSparkles,
  load: () => import('./generate/GenerateGearDialog'),
}

export const gearSources: readonly GearSource[] = [generateGear]
