/*
 * Turns a category of lamp, attachment or flag into the label people read for it. The translate
 * function is passed in, so this is a plain function that can be called inside loops and
 * callbacks, where a hook could not.
 */
import type { Translate } from '@/i18n'

/** Names that gaffers use; in German sets most of them are the same. */
export function symbolName(category: string, t: Translate): string {
  // Built anew on each call, because every label depends on the language behind the `t` that was
  // passed in.
  const names: Record<string, string> = {
    tube: t('plan.symbols.tube', 'Tube'),
    pixel_tube: t('plan.symbols.pixelTube', 'Pixel tube'),
    mat: t('plan.symbols.mat', 'Light mat'),
    strip_cyc: t('plan.symbols.cyc', 'Cyc strip'),
    panel: t('plan.symbols.panel', 'Panel'),
    par: t('plan.symbols.par', 'PAR'),
    ring_light: t('plan.symbols.ring', 'Ring light'),
    ellipsoidal: t('plan.symbols.profile', 'Profile spot'),
    fresnel: t('plan.symbols.fresnel', 'Fresnel'),
    directional: t('plan.symbols.directional', 'Directional'),
    cob: t('plan.symbols.cob', 'COB'),
    spot: t('plan.symbols.spot', 'Spot'),
    bulb: t('plan.symbols.bulb', 'Bulb'),
    softbox_round: t('plan.symbols.dome', 'Dome'),
    softbox_rect: t('plan.symbols.softbox', 'Softbox'),
    grid_tube: t('plan.symbols.tubeGrid', 'Tube with grid'),
    grid_rect: t('plan.symbols.grid', 'Softbox with grid'),
    modifier_fresnel: t('plan.symbols.fresnelFront', 'Fresnel attachment'),
    floppy: t('plan.symbols.floppy', 'Floppy'),
    frame: t('plan.symbols.frame', 'Frame'),
    silk: t('plan.symbols.silk', 'Silk'),
    net_single: t('plan.symbols.netSingle', 'Single net'),
    net_double: t('plan.symbols.netDouble', 'Double net'),
    flag: t('plan.symbols.flag', 'Flag'),
    scrim: t('plan.symbols.scrim', 'Scrim'),
  }
  // A category without an entry gets the general word for a light, so a new category still has a
  // label before it is added above.
  return names[category] ?? t('plan.tools.light', 'Light')
}
