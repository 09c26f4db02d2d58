/** What somebody eats, must not eat, and what catering should know besides. */
export interface DietaryProfile {
  /** Keys of presets, or words of somebody's own. */
  diets?: readonly string[]
  allergies?: readonly string[]
  notes?: string
}
