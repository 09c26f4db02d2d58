interface MountFace {
  /** The opening, in millimetres. */
  throat: number
  /** How many bayonet flanges hold it. */
  lugs: number
}

const faces: ReadonlyMap<string, MountFace> = new Map(
  Object.entries({
    PL: { throat: 54, lugs: 4 },
    LPL: { throat: 62, lugs: 4 },
    EF: { throat: 54, lugs: 3 },
    RF: { throat: 54, lugs: 3 },
    F: { throat: 44, lugs: 3 },
    Z: { throat: 55, lugs: 4 },
    M: { throat: 44, lugs: 4 },
    L: { throat: 51.6, lugs: 4 },
    'E-MOUNT': { throat: 46, lugs: 3 },
  }),
)

/** How the back of a lens looks; nothing for mounts that are drawn as a plain ring. */
export const mountFaceOf = (mount: string): MountFace | undefined => faces.get(mount.trim().toUpperCase())
