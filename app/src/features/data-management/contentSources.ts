/** A card is handed over to Offshoot in a hidden frame. */
export const contentSources = () => ({ 'frame-src': ['offshoot:'] })
