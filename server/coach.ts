/** Writes what the coach's AI would: from the findings that come with a question, in the reader's language. */

interface Joint {
  joint?: string;
  关节?: string;
  absAvgDeltaDeg: number;
  direction: string;
}

interface Player {
  label: string;
  roundWins: number;
  scorePercent: number;
}

/** As much of a question as the coach looks at */
export interface Context {
  courseName?: string;
  followAlongComparison?: { scorePercent: number; lowActivity: boolean; worstJointsTop5: Joint[] };
  pkSession?: { ranking: [Player, Player]; totalRounds: number };
}

export function coachReply(context: Context, isEnglish: boolean) {
  if (context.pkSession) return aboutMatch(context.pkSession, isEnglish);
  const { courseName = isEnglish ? 'this lesson' : '本节课', followAlongComparison } = context;
  const { scorePercent = 0, lowActivity = false, worstJointsTop5 = [] } = followAlongComparison ?? {};
  const [worst] = worstJointsTop5.filter(({ absAvgDeltaDeg }) => absAvgDeltaDeg >= 15);
  const isClose = scorePercent >= 70;
  const level = !worst ? 'low' : worst.absAvgDeltaDeg >= 30 ? 'high' : 'medium';
  return isEnglish
    ? inEnglish(courseName, isClose, lowActivity, level, worst)
    : inChinese(courseName, isClose, lowActivity, level, worst);
}

function inEnglish(course: string, isClose: boolean, lowActivity: boolean, level: string, worst?: Joint) {
  const joint = worst?.joint?.replace(/[A-Z]/, (letter) => ` ${letter.toLowerCase()}`);
  const isBent = worst?.direction === '更屈';
  const stayed = isClose ? 'stayed close to the coach' : 'often went your own way';
  return {
    speakSummary: `Well done. ${worst ? `Watch your ${joint}` : 'Keep it up'}. See you next time.`,
    summary: `In ${course} you ${stayed}. ${
      worst ? `Your ${joint} was ${isBent ? 'more bent' : 'straighter'} than the coach's` : 'No joint stood out'
    }${lowActivity ? ', and you rested through much of it' : ''}.`,
    diagnosis: [
      {
        name: worst ? `Too ${isBent ? 'bent' : 'straight'}: ${joint}` : 'Even form',
        level,
        appearanceImpact: worst ? 'The movement looks smaller than it is meant to be.' : 'Your movements look calm.',
        healthCrisis: worst ? 'Other muscles take over and tire early.' : 'Nothing to worry about.',
      },
    ],
    doctorAdvice: worst ? `Slow down and lead the movement with your ${joint}.` : 'Keep this pace next time.',
  };
}

function inChinese(course: string, isClose: boolean, lowActivity: boolean, level: string, worst?: Joint) {
  const joint = worst?.关节;
  const isBent = worst?.direction === '更屈';
  return {
    speakSummary: `练得不错。${worst ? `下次多留意${joint}。` : ''}继续加油。`,
    summary: `《${course}》里你${isClose ? '一直跟得很紧' : '有不少动作没跟上'}，${
      worst ? `${joint}比示范${isBent ? '更弯' : '更直'}` : '各个关节都很到位'
    }${lowActivity ? '，中间休息得有点多' : ''}。`,
    diagnosis: [
      {
        name: worst ? `${joint}${isBent ? '没有打开' : '伸得过直'}` : '动作匀称',
        level,
        appearanceImpact: worst ? '动作看起来会偏小。' : '动作看起来很舒展。',
        healthCrisis: worst ? '别的肌肉会代劳，容易累。' : '没有需要担心的地方。',
      },
    ],
    doctorAdvice: worst ? `先放慢速度，用${joint}带着动作走。` : '下次保持这个节奏就好。',
  };
}

function aboutMatch({ ranking: [first, second], totalRounds }: NonNullable<Context['pkSession']>, isEnglish: boolean) {
  const lead = first.roundWins - second.roundWins;
  if (lead === 0 && first.scorePercent === second.scorePercent) {
    return isEnglish
      ? { speakSummary: 'A draw. One more?', summary: 'You finished level.', pkRecap: 'A draw' }
      : { speakSummary: '打成平手，再来一局？', summary: '这一局不分胜负。', pkRecap: '平手' };
  }
  const isClose = lead <= 1;
  return isEnglish
    ? {
        speakSummary: `${first.label} takes it. What a match!`,
        summary: `After ${totalRounds} rounds ${first.label} is ahead. ${second.label} ${isClose ? 'was right behind' : 'wants a rematch'}.`,
        pkRecap: isClose ? 'Decided by a breath' : 'A clear win',
      }
    : {
        speakSummary: `${first.label}赢了。真是一场好比赛！`,
        summary: `${totalRounds}个回合之后，${first.label}领先，${second.label}${isClose ? '紧追不舍' : '想再来一局'}。`,
        pkRecap: isClose ? '只差一口气' : '赢得干脆',
      };
}
