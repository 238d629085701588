import {cleanup, render} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {page} from 'vitest/browser';
import {cameraShowing} from '../../../../practice/specimens/cardCamera';
import {CARD_PHOTOS} from '../../../../practice/specimens/cardPhotos';
import {replaceCamera} from '../../../../practice/specimens/replaceCamera';
import {practice} from '../../../../server/testing';
import {says} from '../../../app/testing';
import {useT} from '../../../i18n';
import {queryAllBySpokenLabel} from '../../../ui/testing';
import {useIdCard} from '../cardRead/useIdCard';
import {StepFrame} from '../StepFrame';
import {scanView} from './IdScanStep';
import {useCardScan} from './useCardScan';

let restoreCamera = () => {};
afterEach(async () => {
  cleanup();
  restoreCamera();
  await page.viewport(414, 896);
});

function Scan() {
  const {t} = useT();
  const card = useIdCard();
  const scan = useCardScan({photoFolder: 'test', isShown: true, card, onRead: () => {}, keepsCounty: false});
  const {title, body, content} = scanView({scan, card}, t);
  return (
    <SafeAreaProvider style={{position: 'absolute', inset: 0}}>
      <StepFrame
        title={title}
        body={body}
        page="scan"
        steps={['ORG', 'SCAN ID', 'DETAILS', 'CONSENT', 'ACCOUNT', 'REVIEW']}
        current={1}
        onBack={() => {}}
        footer={null}
      >
        {content}
      </StepFrame>
    </SafeAreaProvider>
  );
}

test.each([
  ['short', 360, 500],
  ['turned to its side', 692, 280],
])(
  'a phone that is %s shows the whole frame for the card, and screen readers read whether a check has failed',
  async (_, width, height) => {
    await page.viewport(width, height);
    practice().world.cardPhotoFinding = 'other';
    restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));
    render(<Scan />);
    const corner = await says('LIVE');
    // The timeout ends before the button for a manual photo appears, because that button scrolls the page, too.
    await expect.poll(() => corner.getBoundingClientRect().bottom, {timeout: 10_000}).toBeLessThan(height);
    await expect.poll(() => queryAllBySpokenLabel('CARD FOUND: not yet').length).toBe(1);
    expect(queryAllBySpokenLabel('NO GLARE, passed')).toHaveLength(1);
  },
);
