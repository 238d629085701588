import type {Translate} from '../../../i18n';
import {color, Txt} from '../../../ui';
import {ConsentPurposes} from '../../consent/ConsentPurposes';
import {consentComplete} from '../../consent/consent';
import type {NewMember} from '../useNewMember';
import '../../texts/consent';
import '../../texts/registration';

export const consentView = ({organization, ticked, setTicked}: NewMember, t: Translate) => ({
  title: t('auth.consent.title'),
  body: t('auth.reg.s4Body'),
  content: (
    <>
      <ConsentPurposes ticked={ticked} onChange={setTicked} />
      <Txt variant="small" color={color.slate}>
        {t('auth.consent.orgUses', {org: organization?.name || t('auth.consent.yourOrg')})}
      </Txt>
    </>
  ),
  continueText: t('auth.reg.ctaAgree'),
  canContinue: consentComplete(ticked),
});
