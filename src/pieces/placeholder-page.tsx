import { Markup } from '../view/markup'

interface PlaceholderPageProps {
  /** The icon's class, like `fa-alert`. */
  icon: string
  /** The title and the subtitle can contain HTML, which this view sanitises. */
  title: string
  subTitle?: string
  buttonText?: string
  onButtonClick?(): void
  /** For errors: screen readers announce the text at once. */
  role?: 'alert'
}

/** An icon, a title and perhaps a button, for an empty list or after an error. */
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
