interface WaysProps {
  ways: [icon: string, text: string, go: () => void][]
}

/** Answers for a thumb, each of which leads on. */
export function NextSteps({ ways }: WaysProps) {
  return (
    <div class="multistore-ways">
      {ways.map(([icon, text, go]) => (
        <button key={text} type="button" class="pm-card pm-item" onClick={go}>
          <i class={`fa ${icon}`} /> {text} <i class="fa fa-chevron-right fa-small pm-item-end" />
        </button>
      ))}
    </div>
  )
}
