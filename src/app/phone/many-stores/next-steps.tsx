interface NextStepsProps {
  steps: [icon: string, text: string, go: () => void][]
}

/** Large buttons, each of which answers the question above them. */
export function NextSteps({ steps }: NextStepsProps) {
  return (
    <div class="multistore-ways">
      {steps.map(([icon, text, go]) => (
        <button key={text} type="button" class="pm-card pm-item" onClick={go}>
          <i class={`fa ${icon}`} /> {text} <i class="fa fa-chevron-right fa-small pm-item-end" />
        </button>
      ))}
    </div>
  )
}
