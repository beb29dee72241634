interface ScrollButtonProps {
  isBack?: boolean
  label: string
  onTap(): void
}

/** An arrow beside content that can also be swiped. */
export function ScrollButton({ isBack, label, onTap }: ScrollButtonProps) {
  return (
    <button
      type="button"
      class={`pm-icon-button scroll-button ${isBack ? 'back' : 'next'}`}
      aria-label={label}
      onClick={onTap}
    >
      <i class={`fa fa-chevron-${isBack ? 'left' : 'right'}`} />
    </button>
  )
}
