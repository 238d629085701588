import {Alert} from 'react-native';
import {GroupCard, GroupRow, SectionHeader} from '../../ui';
import {type DataRequest, statusLine} from './dataRequests';

export function YourRequests({requests}: {requests: DataRequest[]}) {
  if (requests.length === 0) return null;
  return (
    <>
      <SectionHeader variant="title" title="Your requests" />
      <GroupCard>
        {requests.map(request => {
          const {id, reference, title, letter} = request;
          return (
            <GroupRow
              key={id}
              icon={letter ? 'doc-check' : 'clock'}
              tone={letter ? 'green' : 'amber'}
              title={title}
              subtitle={statusLine(request)}
              onPress={letter ? () => Alert.alert(reference, letter) : undefined}
            />
          );
        })}
      </GroupCard>
    </>
  );
}
