import { Markup } from '../view/markup'

interface PlaceholderPageProps {
  /** Icon classes. */
  icon: string
  /** Both are markup. */
  title: string
  subTitle?: string
  buttonText?: string
  onButtonClick?(): void
  /** For what went wrong: it is read out at once. */
  role?: 'alert'
}

/** What a screen shows while it has nothing to show. */
export function PlaceholderPage(props: PlaceholderPageProps) {
  const { icon, title, subTitle, buttonText, onButtonClick, role } = props
  return (
    <div class="empty-page-container" role={role}>
      <i class={`icon fa ${icon}`} />
      <h2 class="title">
        <Markup text={title} />
      </h2>
      <p class="sub-title">
        <Markup text={subTitle} />
      </p>
      {onButtonClick && (
        <button type="button" class="button-pellmora-outline" onClick={() => onButtonClick()}>
          {buttonText}
        </button>
      )}
    </div>
  )
}
