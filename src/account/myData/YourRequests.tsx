import {Alert} from 'react-native';
import {GroupCard, GroupRow, SectionHeader} from '../../ui';
import {type DataRequest, statusLine} from './dataRequests';

interface YourRequestsProps {
  requests: DataRequest[];
  couldNotRead: boolean;
  onRetry: () => void;
}

export function YourRequests({requests, couldNotRead, onRetry}: YourRequestsProps) {
  if (requests.length === 0 && !couldNotRead) return null;
  return (
    <>
      <SectionHeader variant="title" title="Your requests" />
      <GroupCard>
        {couldNotRead && (
          <GroupRow
            icon="retry"
            tone="amber"
            title="These could not be read"
            subtitle="Tap to try again"
            onPress={onRetry}
          />
        )}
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
