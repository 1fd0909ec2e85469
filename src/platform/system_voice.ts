/** The voices that the phone itself brings along. */
export interface SystemVoice {
  canSpeak(language: 'en' | 'zh'): boolean;
  /** Resolves when the text was spoken or `life` has ended. Rejects when the voice fails. */
  speak(
    text: string,
    options: { language: 'en' | 'zh'; volume: number; speed: number },
    life: AbortSignal,
  ): Promise<void>;
}
