import { useNavigate } from 'react-router'

/** Opens the form for a new project over this page, with the template chosen. */
export function useStartFromTemplate(templateId: string): () => void {
  const navigate = useNavigate()
  return () =>
    void navigate(`?action=new&template=${encodeURIComponent(templateId)}`, {
      replace: true,
      preventScrollReset: true,
    })
}
